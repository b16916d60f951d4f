using SkiaSharp;

namespace VisionTool;

/// <summary>Lays printed cards out at true size on A4 pages, nine to a page, with marks for cutting.</summary>
public static class CardSheet
{
    public const int Columns = 3;
    public const int CardsPerPage = 9;

    private const float PointsPerMillimetre = 72 / 25.4f;
    private const float CutMarkLength = 4;
    private const float CutMarkGap = 1;
    private const int JpegQuality = 95;

    /// <summary>In millimetres.</summary>
    public static Vector2 PageSize => new(210, 297);

    /// <summary>The upper left corner of a card on its page, in millimetres. Cards touch, so that one cut serves two.</summary>
    public static Vector2 GetPosition(int index)
    {
        var margin = (PageSize - PrintedCard.Size * Columns) / 2;
        return margin + PrintedCard.Size * new Vector2(index % Columns, index % CardsPerPage / Columns);
    }

    public static void WritePdf(Stream stream, IReadOnlyList<(SKImage Face, ulong Tag)> cards)
    {
        var metadata = SKDocumentPdfMetadata.Default with { Title = "Duskmire cards", EncodingQuality = JpegQuality };
        using var document = SKDocument.CreatePdf(stream, metadata);
        foreach (var page in cards.Chunk(CardsPerPage))
        {
            var canvas = document.BeginPage(PageSize.X * PointsPerMillimetre, PageSize.Y * PointsPerMillimetre);
            canvas.Scale(PointsPerMillimetre);
            foreach (var (index, (face, tag)) in page.Index())
            {
                var position = GetPosition(index);
                canvas.Save();
                canvas.Translate(position.X, position.Y);
                PrintedCard.Draw(canvas, face, tag);
                canvas.Restore();
            }
            DrawCutMarks(canvas);
            document.EndPage();
        }
        document.Close();
    }

    // In the margin only: a line between two cards would lie on the paper that the dots are compared with.
    private static void DrawCutMarks(SKCanvas canvas)
    {
        using var paint = new SKPaint { Color = SKColors.Black, StrokeWidth = 0.15f };
        var first = GetPosition(0);
        var last = first + PrintedCard.Size * Columns;
        for (var i = 0; i <= Columns; i++)
        {
            var cut = first + PrintedCard.Size * i;
            canvas.DrawLine(cut.X, first.Y - CutMarkGap, cut.X, first.Y - CutMarkGap - CutMarkLength, paint);
            canvas.DrawLine(cut.X, last.Y + CutMarkGap, cut.X, last.Y + CutMarkGap + CutMarkLength, paint);
            canvas.DrawLine(first.X - CutMarkGap, cut.Y, first.X - CutMarkGap - CutMarkLength, cut.Y, paint);
            canvas.DrawLine(last.X + CutMarkGap, cut.Y, last.X + CutMarkGap + CutMarkLength, cut.Y, paint);
        }
    }
}
