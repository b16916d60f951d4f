using static Engine.UI.Rects;

/// <summary>A league's shield with a numeral on a disc at its tip.</summary>
internal sealed class LeagueShield
{
    public Image Image { get; } = new() { KeepsAspect = true, ReceivesPointer = false };

    public Label Numeral { get; } = new();

    /// <param name="league">Null for a player without one.</param>
    public static Sprite SpriteOf(RankedLeague? league)
    {
        var leagues = RankedLeagues.Instance;
        return World.Current.Get<UISprites>()[league is { } known ? leagues.GetLeagueSprite(known) : leagues.GetUnrankedAndUnknownSprite()];
    }

    /// <param name="x">Of its middle, from the left.</param>
    /// <param name="y">Of its middle, from the top.</param>
    public SceneObject Build(float x, float y, float width)
    {
        var discSize = width * 0.3f + 12;
        var disc = Kit.Icon("button-round", Center(discSize, discSize, y: -width * 0.46f));
        disc.Add(Kit.Gilt(Numeral, Fill(discSize * 0.12f, -10, discSize * 0.12f, -6), width * 0.17f + 8));
        return new("League")
        {
            Rect = Around(x, y, width, width * 1.12f),
            Children = [Kit.Glow(Center(width * 2, width * 2), Color32.Parse("#FF9C3080")), new("Shield") { Components = [Image] }, disc],
        };
    }

    /// <param name="league">Null for a player without one.</param>
    public void Show(RankedLeague? league, string numeral)
    {
        Image.Sprite = SpriteOf(league);
        Numeral.Text = numeral;
    }
}
