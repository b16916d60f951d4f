namespace Tarvel;

/// <summary>
/// Starts an operation at once. A routine that yields this resumes when the operation has called back.
/// </summary>
public sealed class WaitForCallback : PolledWait
{
    private bool isDone;

    public WaitForCallback(Action<Action> action) => action(() => isDone = true);

    public override bool IsDone => isDone;
}

public sealed class WaitForCallback<T> : PolledWait
{
    private bool isDone;

    public WaitForCallback(Action<Action<T>> action) => action(result => (Result, isDone) = (result, true));

    public override bool IsDone => isDone;

    public T Result { get; set; } = default!;
}

public sealed class WaitForCallback<T, U> : PolledWait
{
    private bool isDone;

    public WaitForCallback(Action<Action<T, U>> action) => action((first, second) => (Result1, Result2, isDone) = (first, second, true));

    public override bool IsDone => isDone;

    public T Result1 { get; set; } = default!;

    public U Result2 { get; set; } = default!;
}
