namespace Tarvel.Vision;

/// <summary>
/// A stack machine through which the engine drives the program's objects by name. A target that is a type selects its
/// static members. Errors are logged and never reach the engine.
/// </summary>
public interface IReflectionCallbacks
{
    void PushBool(bool value);

    /// <summary>Like the other two pops, it leaves a value of another type on the stack and returns the default.</summary>
    bool PopBool();

    void PushInt(int value);

    int PopInt();

    void PushFloat(float value);

    float PopFloat();

    void PushString(string value);

    /// <summary>Pushes null for an unknown name.</summary>
    void PushType(string typeName);

    /// <summary>Pops a target and pushes the value of its member.</summary>
    void Get(string fieldOrPropertyName);

    /// <summary>Pops a value, then a target.</summary>
    void Set(string fieldOrPropertyName);

    /// <summary>Pops the indexes, then a target, and pushes the indexer's value.</summary>
    void GetIndexed(int numIndexes);

    /// <summary>Pops a value, the indexes, then a target.</summary>
    void SetIndexed(int numIndexes);

    /// <summary>Pops the arguments, then a target.</summary>
    void InvokeMethod(string methodName, int numArgs, bool wantResult);

    /// <summary>Pops the arguments, then a type. The new object is pushed whatever <paramref name="wantResult"/> says.</summary>
    void New(int numArgs, bool wantResult);
}
