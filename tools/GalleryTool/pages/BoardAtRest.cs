namespace Gallery;

/// <summary>The board in the middle of a turn: hover over the hand, the buffs, the heroes and the piles.</summary>
public sealed class BoardAtRest : Page
{
    public override SceneObject Open() => Build();

    public override SceneObject Build() => new SampleMatch().Build();

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(1);
        UIManager.SetGameTimer(0, normalisedTime: 0.61f, 1, 1, UITimer.TimerPosition.Centre);
        visitor.Move("Hand", x: -50);
        visitor.Wait(0.6);
        visitor.TakePicture();
    }
}
