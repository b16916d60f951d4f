using System.Numerics;
using static BoardParts;

/// <summary>The templates of the numbers that attacks and heals show.</summary>
public static class HitMarks
{
    private const float FloatSeconds = 1.1f;
    private const float FloatDistance = 46;

    /// <summary>The number on a card that charges, on a medal with a sword or a heart. It stays until it is destroyed.</summary>
    /// <param name="rise">How far above the card's centre it sits.</param>
    public static Template Charge(float size, float rise) =>
        new(
            "Charge",
            () =>
            {
                var number = Headline("", size * 0.66f);
                var icon = Decoration("type-attack");
                var medal = Picture("button-round", Rects.Center(size, size, y: rise));
                medal.Add(Place("Kind", Anchored(new Vector2(0.9f, 0.14f), size * 0.52f, size * 0.52f), icon));
                medal.Add(Place("Number", Rects.Center(size, size, y: size * 0.03f), number));
                var pop = new Clip(HitMarkController.ChangeState)
                {
                    Tracks = [Tracks.Scale(medal.Rect, (0, 1.6f), (0.22f, 1, Ease.OutBack))],
                };
                var controller = new HitMarkController { textComponent = number, kindIcon = icon };
                return new SceneObject
                {
                    Rect = Rects.Center(0, 0),
                    Components = [controller, new Animator { Clips = [pop], StartsWith = pop.Name }],
                    Children = [medal],
                };
            }
        );

    /// <summary>A number that lands, rises, fades and destroys itself.</summary>
    /// <param name="icon">A sprite to the left of the number, with which it stands on a plate; or null.</param>
    public static Template Floating(float size, string? icon) =>
        new(
            "Hit mark",
            () =>
            {
                var number = Headline("", size);
                var glow = Decoration("glow");
                var group = new CanvasGroup();
                var controller = new HitMarkController { textComponent = number, glow = glow };
                var body = Place("Body", Rects.Center(0, 0), group);
                body.Add(Place("Glow", Rects.Center(size * 3.4f, size * 2.8f), glow));
                if (icon is not null)
                    body.Add(Picture("pill", Rects.Center(size * 2.9f, size * 1.35f), new Color(0.7f, 0.7f, 0.7f)));
                body.Add(Place("Number", Rects.Center(size * 3, size * 1.5f, x: icon is null ? 0 : size * 0.4f), number));
                if (icon is not null)
                {
                    controller.kindIcon = Decoration(icon);
                    body.Add(Place("Kind", Rects.Center(size * 0.85f, size * 0.85f, x: -size * 0.7f), controller.kindIcon));
                }

                var rise = new Clip("Rise")
                {
                    Tracks =
                    [
                        Tracks.Scale(body.Rect, (0, 1.7f), (0.12f, 1, Ease.Out)),
                        Tracks.Move(body.Rect, (0, new Vector2(0, -16)), (FloatSeconds, new Vector2(0, FloatDistance - 16), Ease.Smooth)),
                        Tracks.Fade(group, (FloatSeconds - 0.3f, 1), (FloatSeconds, 0)),
                    ],
                    Events = [(FloatSeconds, controller.Destroy)],
                };
                return new SceneObject
                {
                    Rect = Rects.Center(0, 0),
                    Components = [controller, new Animator { Clips = [rise], StartsWith = rise.Name }],
                    Children = [body],
                };
            }
        );
}
