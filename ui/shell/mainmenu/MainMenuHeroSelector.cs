/// <summary>Shows another of the released heroes each time the main menu appears, in an order shuffled at start-up.</summary>
public sealed class MainMenuHeroSelector : Component
{
    private MainMenuHero[] heroes = [];
    private int current;

    public MainMenuHero? Current => heroes.ElementAtOrDefault(current);

    public SceneObject Build()
    {
        var world = World.Current;
        var cards = CardsAsset.Instance.AllCards.Where(static card => card.IsHero && !card.AIOnly);
        heroes = [.. cards.Select(static card => new MainMenuHero(card)).Where(hero => hero.IsReleased(world.Clock.UtcNow))];
        world.Random.Shuffle(heroes);
        return new("Heroes")
        {
            Rect = Rects.Fill(),
            Components = [this],
            Children =
            [
                .. heroes.Select(static hero => new SceneObject("Hero")
                {
                    Rect = Rects.Fill(),
                    IsActive = false,
                    Components = [hero],
                }),
            ],
        };
    }

    /// <summary>Shows a given hero. The cycle continues from there.</summary>
    public void Select(int heroID)
    {
        Current?.Object.IsActive = false;
        current = Math.Max(0, Array.FindIndex(heroes, hero => hero.HeroID == heroID));
        Current?.Object.IsActive = IsLive;
    }

    protected override void OnEnabled() => Current?.Object.IsActive = true;

    protected override void OnDisabled()
    {
        Current?.Object.IsActive = false;
        current = heroes.Length == 0 ? 0 : (current + 1) % heroes.Length;
    }
}
