/// <summary>Fires timed triggers at mock cards and heroes, each time it is enabled.</summary>
public sealed class VFX_Test_Sequence : Component
{
    /// <summary>In seconds.</summary>
    public float SequenceStartDelay;
    public List<CardsAttributeList> list = [];

    protected override void OnEnabled() => Run(MockMotion.After(SequenceStartDelay, StartTimers));

    protected override void OnDisabled() => StopRoutines();

    private static void Fire(CardsAttributeList step)
    {
        step.myCard.Get<VFX_Test_Card>()?.Trigger(step.myTrigger, step.myCustomParameter);
        step.myCard.Get<VFX_Test_Hero>()?.Trigger(step.myTrigger, step.myCustomParameter);
    }

    private void StartTimers()
    {
        foreach (var step in list)
            Run(MockMotion.After(step.myTriggerDelay, () => Fire(step)));
    }
}
