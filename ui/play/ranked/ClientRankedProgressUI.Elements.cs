using System.Numerics;

/// <content>The animations that are played one after the other.</content>
public sealed partial class ClientRankedProgressUI
{
    private abstract class AnimatableElement
    {
        /// <summary>In real seconds.</summary>
        public float Duration { get; init; } = 1;

        /// <summary>Runs in the middle, when a <see cref="TextFade"/> or an <see cref="ImageFlip"/> shows its new side.</summary>
        public Action? OnTurned { get; init; }

        /// <param name="progress">From 0 to 1.</param>
        public abstract void Animate(float progress);

        /// <summary>Falls from 1 to 0 in the first half, and rises again in the second.</summary>
        protected static float Dip(float progress) => Math.Abs(2 * progress - 1);
    }

    /// <summary>Moves the right end of a bar to a share of its groove.</summary>
    private sealed class ProgressBarAnimation(SceneObject barToAnimate, float target) : AnimatableElement
    {
        private readonly float start = barToAnimate.Rect.AnchorMax.X;

        public override void Animate(float progress) => barToAnimate.Rect.AnchorMax = new Vector2(float.Lerp(start, target, progress), 1);
    }

    /// <summary>Turns an image over.</summary>
    private sealed class ImageFlip(Image imageToAnimate, Sprite targetSprite) : AnimatableElement
    {
        public override void Animate(float progress)
        {
            imageToAnimate.Placement.LocalScale = imageToAnimate.Placement.LocalScale with { X = Dip(progress) };
            if (progress >= 0.5f)
                imageToAnimate.Sprite = targetSprite;
        }
    }

    private sealed class ImageColourise(Image imageToAnimate, Color targetColor) : AnimatableElement
    {
        private readonly Color startColor = imageToAnimate.Color;

        public override void Animate(float progress) => imageToAnimate.Color = Color.Lerp(startColor, targetColor, progress);
    }

    private sealed class TextFade(Label textToAnimate, string targetText) : AnimatableElement
    {
        public override void Animate(float progress)
        {
            textToAnimate.Object.Get<CanvasGroup>()!.Alpha = Dip(progress);
            if (progress >= 0.5f)
                textToAnimate.Text = targetText;
        }
    }
}
