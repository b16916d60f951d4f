using System.Numerics;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>The ribbon that rises from a revealed reward: it is new, or it was exchanged for a currency.</summary>
public sealed class RewardStackPopupInfo : Component
{
    private const float RiseDistance = 100;
    private const float RiseSeconds = 0.5f;
    private const float StartHeight = 72;

    private readonly Label popupText = new();
    private readonly Image popupImage = new() { KeepsAspect = true, ReceivesPointer = false };
    private readonly VFX_PrefabSpawner popupVfx = VFX_PrefabSpawner.Create(PayoutEffects.LabelSparkle(), spawnOnEnable: false);
    private readonly CanvasGroup group = new() { BlocksPointer = false };
    private string popupSfx = "";
    private Routine? fading;

    /// <summary>Empty for a reward that is neither new nor exchanged.</summary>
    public string Text => popupText.Text;

    public SceneObject Build(Reward reward)
    {
        var overflow = reward.isNew ? null : reward.overflowRewardType as PayoutAsset;
        if (reward.isNew)
        {
            popupText.Text = "NEW!";
            popupSfx = "NewCard";
        }
        else if (overflow is not null)
        {
            popupText.Text = $"+{reward.overflowQuantity}";
            popupImage.Sprite = World.Current.Get<UISprites>()[overflow.icon];
            popupSfx = "MaxCard";
        }

        var hasIcon = overflow is not null;
        var ribbon = Kit.Plate(
            hasIcon ? "tag-dark" : "tag-red",
            Fill(),
            Kit.Title(popupText, Fill(22, 0, hasIcon ? 52 : 22, 2), 26),
            new SceneObject("Currency")
            {
                Rect = At(1, 0.5f, 30, 30, x: -24),
                IsActive = hasIcon,
                Components = [popupImage],
            }
        );
        popupText.Wraps = false;
        return new("Label")
        {
            Rect = Center(hasIcon ? 136 : 124, 46, y: StartHeight),
            IsActive = false,
            Components = [group, this],
            Children =
            [
                Kit.Glow(Center(230, 120), PayoutEffects.Amber with { A = 0.5f }),
                PayoutEffects.Point("Effect", 0, popupVfx),
                ribbon,
            ],
        };
    }

    public void ShowInfo()
    {
        if (Text.Length == 0)
            return;
        Object.IsActive = true;
        popupVfx.TriggerSpawner();
        AudioManager.Instance.PlayOncePerFrame(popupSfx);
        Run(Rise());
    }

    /// <param name="fadeTo">The opacity at the end.</param>
    public void Fade(float fadeTo, float waitTime, float fadeTime)
    {
        if (!Object.IsActiveInScene)
            return;
        fading?.Stop();
        fading = Run(RunFade(fadeTo, waitTime, fadeTime));
    }

    private IEnumerator<Wait?> Rise()
    {
        for (var moveProgress = 0f; moveProgress < 1; )
        {
            moveProgress = Math.Min(1, moveProgress + Clock.Step / RiseSeconds);
            this.Rect.AnchoredPosition = new Vector2(0, StartHeight + RiseDistance * moveProgress);
            yield return null;
        }
    }

    private IEnumerator<Wait?> RunFade(float fadeTo, float waitTime, float fadeTime)
    {
        if (fadeTo > 0)
            popupVfx.TriggerSpawner();
        if (waitTime > 0)
            yield return Wait.Seconds(waitTime);

        var start = group.Alpha;
        for (var fadeProgress = 0f; fadeProgress < 1; )
        {
            fadeProgress = Math.Min(1, fadeProgress + Clock.Step / fadeTime);
            group.Alpha = float.Lerp(start, fadeTo, fadeProgress);
            yield return null;
        }
        if (fadeTo <= 0)
            popupVfx.StopAllInstances();
    }
}
