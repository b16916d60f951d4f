using System.Numerics;

/// <summary>Turns a face-down <see cref="RewardStack"/> in the direction in which a held pointer crosses it.</summary>
public sealed class RewardStackPointerEnterHandler(RewardStack rewardStack)
    : Component,
        IPointerEnter,
        IPointerExit,
        IPointerDown,
        IPointerUp
{
    private bool swipeBeganHere;

    public void OnPointerEnter(PointerEvent pointer) => Swipe(pointer.Movement);

    public void OnPointerDown(PointerEvent pointer) => swipeBeganHere = true;

    public void OnPointerUp(PointerEvent pointer) => swipeBeganHere = false;

    /// <summary>The card on which a swipe begins is never entered, and gets no click either.</summary>
    public void OnPointerExit(PointerEvent pointer)
    {
        if (swipeBeganHere)
            Swipe(pointer.Movement);
    }

    private void Swipe(Vector2 movement)
    {
        var input = World.Get<Input>();
        var isHeld = input.IsPointerHeld || input.Touches.Count > 0;
        if (!isHeld || !rewardStack.rewardButton.IsInteractable)
            return;
        var isVertical = Math.Abs(movement.Y) > Math.Abs(movement.X);
        rewardStack.ShowReward(reverse: isVertical ? movement.Y < 0 : movement.X > 0, flipUp: isVertical);
    }
}
