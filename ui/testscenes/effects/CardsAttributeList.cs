/// <summary>One step of a <see cref="VFX_Test_Sequence"/>.</summary>
/// <param name="myCard">Carries a <see cref="VFX_Test_Card"/>, a <see cref="VFX_Test_Hero"/> or both.</param>
/// <param name="myTriggerDelay">In seconds from the start of the sequence.</param>
public sealed record CardsAttributeList(SceneObject myCard, string myTrigger, float myTriggerDelay, int myCustomParameter = 0);
