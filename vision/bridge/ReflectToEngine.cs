using Tarvel.Vision;

namespace Tarvel;

/// <summary>Carries out the vision engine's reflection calls. Main thread only: the stack has no lock.</summary>
public sealed class ReflectToEngine : ScriptReloadHooks<ReflectToEngine>, IReflectionCallbacks
{
    private readonly List<object?> operandStack = [];

    /// <summary>The top of the stack is the last element.</summary>
    public IReadOnlyList<object?> Operands => operandStack;

    public void PushBool(bool value) => operandStack.Add(value);

    public bool PopBool() => Pop<bool>();

    public void PushInt(int value) => operandStack.Add(value);

    public int PopInt() => Pop<int>();

    public void PushFloat(float value) => operandStack.Add(value);

    public float PopFloat() => Pop<float>();

    public void PushString(string value) => operandStack.Add(value);

    public void PushType(string typeName) =>
        Guard(() =>
        {
            var type = typeof(ReflectToEngine).Assembly.GetType(typeName) ?? typeof(object).Assembly.GetType(typeName);
            operandStack.Add(type);
            if (type is null)
                World.Log.Write(LogType.Error, $"No such type: {typeName}");
        });

    public void Get(string fieldOrPropertyName) =>
        Guard(() =>
        {
            var target = PopTarget();
            operandStack.Add(target is Type type ? type.RGet(fieldOrPropertyName) : target.RGet(fieldOrPropertyName));
        });

    public void Set(string fieldOrPropertyName) =>
        Guard(() =>
        {
            var value = Pop<object>();
            var target = PopTarget();
            if (target is Type type)
                type.RSet(fieldOrPropertyName, value);
            else
                target.RSet(fieldOrPropertyName, value);
        });

    public void GetIndexed(int numIndexes) =>
        Guard(() =>
        {
            var indexes = PopArgs(numIndexes);
            operandStack.Add(PopTarget().RGetIndex(indexes));
        });

    public void SetIndexed(int numIndexes) =>
        Guard(() =>
        {
            var value = Pop<object>();
            var indexes = PopArgs(numIndexes);
            PopTarget().RSetIndex([.. indexes, value]);
        });

    public void InvokeMethod(string methodName, int numArgs, bool wantResult) =>
        Guard(() =>
        {
            var arguments = PopArgs(numArgs);
            var target = PopTarget();
            var result = target is Type type ? type.RInvoke(methodName, arguments) : target.RInvoke(methodName, arguments);
            if (wantResult)
                operandStack.Add(result);
        });

    public void New(int numArgs, bool wantResult) =>
        Guard(() =>
        {
            var arguments = PopArgs(numArgs);
            var type = Pop<Type>() ?? throw new InvalidOperationException("There is no type to construct");
            operandStack.Add(type.RNew(arguments));
        });

    protected override void OnScriptsLoaded() => World.Get<VisionLibrary>().Callbacks.setEngineReflectionCallbacks(this);

    protected override void OnScriptsUnloaded() => World.Get<VisionLibrary>().Callbacks.setEngineReflectionCallbacks(null);

    private T? Pop<T>()
    {
        T? value = default;
        Guard(() =>
        {
            value = (T?)operandStack[^1];
            operandStack.RemoveAt(operandStack.Count - 1);
        });
        return value;
    }

    private object PopTarget() => Pop<object>() ?? throw new InvalidOperationException("The target of a reflection call is null");

    /// <summary>In the order in which they were pushed.</summary>
    private object?[] PopArgs(int numArgs)
    {
        var first = operandStack.Count - numArgs;
        var arguments = operandStack.GetRange(first, numArgs).ToArray();
        operandStack.RemoveRange(first, numArgs);
        return arguments;
    }

    private void Guard(Action operation)
    {
        try
        {
            operation();
        }
        catch (Exception exception)
        {
            World.Log.Exception(exception);
        }
    }
}
