using System.Numerics;

namespace Engine.UI;

/// <summary>A renderer for tests and benchmarks. It draws nothing and records what it was asked to draw.</summary>
public sealed class RecordingRenderer : IRenderer
{
    /// <summary>The number of frames that differed from the previous one.</summary>
    public int ChangedFrames { get; private set; }

    public DrawList? List { get; private set; }

    /// <summary>The calls of <see cref="Copy"/>, in order.</summary>
    public List<(RenderTexture From, PixelTexture Into)> Copies { get; } = [];

    public void Begin(DrawList list)
    {
        List = list;
        if (!list.IsStill)
            ChangedFrames++;
    }

    public void Draw(DrawList list, in CameraPass pass) { }

    public void End(DrawList list) { }

    public void Copy(RenderTexture from, PixelTexture into)
    {
        Copies.Add((from, into));
        into.MarkDrawn();
    }

    public void Read(RenderTexture from, Span<Color32> into) => into.Clear();

    /// <summary>Returns the axis-aligned bounds of each quad in the last frame, in drawing order.</summary>
    public List<Rect> Quads()
    {
        var quads = new List<Rect>();
        if (List is not { } list)
            return quads;
        foreach (ref readonly var command in list.Commands)
        {
            for (var i = command.FirstIndex; i + 6 <= command.FirstIndex + command.IndexCount; i += 6)
            {
                var min = new Vector2(float.MaxValue);
                var max = new Vector2(float.MinValue);
                for (var j = i; j < i + 6; j++)
                {
                    var vertex = list.Vertices[(int)list.Indices[j]].Position;
                    (min, max) = (Vector2.Min(min, new Vector2(vertex.X, vertex.Y)), Vector2.Max(max, new Vector2(vertex.X, vertex.Y)));
                }
                quads.Add(new Rect(min, max - min));
            }
        }
        return quads;
    }
}
