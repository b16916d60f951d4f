using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Tarvel;

/// <summary>
/// Lets the other side call a method by name. If its last parameter is an Action&lt;T&gt;, calling that sends the reply. If it
/// returns a value, that is the reply. Otherwise there is no reply.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class NetworkRPCAttribute : Attribute;

/// <summary>How often something was called.</summary>
public sealed class RPCStat
{
    public int callCount;
}

/// <summary>One method that the other side may call.</summary>
public sealed class NetworkRPC
{
    private delegate void Invoker(object instance, NetworkReader reader, Action<object?, Type>? reply);

    private static readonly ConcurrentDictionary<MethodInfo, Invoker> invokers = new();

    private readonly object invokeInstance;
    private readonly MethodInfo method;
    private readonly ParameterInfo[] parameters;
    private Invoker? invoker;

    public NetworkRPC(string rpcName, object invokeInstance, MethodInfo method, ParameterInfo[] parameters)
    {
        MethodHash = StringHash.Of(rpcName);
        this.invokeInstance = invokeInstance;
        this.method = method;
        this.parameters = parameters;
        HasAsyncResponse = EndsWithCallback(parameters);
    }

    public int MethodHash { get; }

    public string MethodName => method.Name;

    /// <summary>The last parameter is a callback that sends the answer.</summary>
    public bool HasAsyncResponse { get; }

    internal bool Replies => HasAsyncResponse || method.ReturnType != typeof(void);

    public RPCStat Statistics { get; } = new();

    /// <summary>The parameters that are read from the message, which excludes the reply callback.</summary>
    public IEnumerable<ParameterInfo> Parameters => HasAsyncResponse ? parameters.SkipLast(1) : parameters;

    public string BehaviourName => invokeInstance.GetType().FullName!;

    /// <summary>The method's signature for diagnostics, without a leading "Void ".</summary>
    public string MethodDescription => method.ToString()!.Remove("Void ", StringComparison.Ordinal);

    /// <summary>Returns whether a method sends an answer when it is called remotely.</summary>
    public static bool HasReply(MethodInfo method) => method.ReturnType != typeof(void) || EndsWithCallback(method.GetParameters());

    /// <summary>Reads the arguments and calls the method. An exception in either is logged and no reply is sent.</summary>
    /// <param name="countFailure">Counts a failure against the sender, and returns whether it may be logged.</param>
    public void Invoke(NetworkReader reader, Action<object?, Type>? replyCallback, Func<bool> countFailure)
    {
        try
        {
            invoker ??= invokers.GetOrAdd(method, static (_, rpc) => rpc.Compile(), this);
            invoker(invokeInstance, reader, replyCallback);
        }
        catch (Exception exception)
        {
            if (countFailure())
                World.Current.Log.Write(LogType.Error, $"NetworkRPC: Exception invoking RPC {MethodName}\n{exception}");
        }
    }

    /// <summary>Calls the method without the network. Its reply is discarded.</summary>
    public void InvokeDirect(params object?[] invokeParams)
    {
        if (HasAsyncResponse)
            invokeParams = [.. invokeParams, CreateNothing(parameters[^1].ParameterType)];
        method.Invoke(invokeInstance, BindingFlags.DoNotWrapExceptions, null, invokeParams, null);
    }

    /// <summary>Returns a callback that passes its value on together with the type that the handler declared.</summary>
    public static Action<T> CreateAction<T>(Action<object?, Type>? innerAction) => value => innerAction?.Invoke(value, typeof(T));

    private static bool EndsWithCallback(ParameterInfo[] parameters) =>
        parameters is [.., { ParameterType: { IsGenericType: true } last }] && last.GetGenericTypeDefinition() == typeof(Action<>);

    private static Delegate CreateNothing(Type callback) =>
        typeof(NetworkRPC)
            .GetMethod(nameof(CreateAction))!
            .MakeGenericMethod(callback.GetGenericArguments())
            .CreateDelegate<Func<Action<object?, Type>?, Delegate>>()(null);

    /// <summary>Compiles the call once, because reflection would cost more than the rest of handling a message.</summary>
    private Invoker Compile()
    {
        var instance = Expression.Parameter(typeof(object));
        var reader = Expression.Parameter(typeof(NetworkReader));
        var reply = Expression.Parameter(typeof(Action<object?, Type>));

        var arguments = Parameters.Select(parameter => Read(parameter.ParameterType)).ToList();
        var hasResult = method.ReturnType != typeof(void);
        if (HasAsyncResponse)
            arguments.Add(
                Expression.Call(
                    typeof(NetworkRPC),
                    nameof(CreateAction),
                    parameters[^1].ParameterType.GetGenericArguments(),
                    hasResult ? Expression.Constant(null, reply.Type) : reply
                )
            );

        Expression call = Expression.Call(Expression.Convert(instance, method.DeclaringType!), method, arguments);
        if (hasResult)
            call = Expression.Call(typeof(NetworkRPC), nameof(Answer), [method.ReturnType], call, reply);
        return Expression.Lambda<Invoker>(call, instance, reader, reply).Compile();

        Expression Read(Type type)
        {
            var codec = typeof(ValueCodec<>).MakeGenericType(type);
            return Expression.Call(Expression.Constant(ValueCodec.Of(type), codec), codec.GetMethod(nameof(ValueCodec<int>.Read))!, reader);
        }
    }

    // Replies with the declared type, not the run-time type, so that a derived record is sent with its type id.
    private static void Answer<T>(T result, Action<object?, Type>? reply) => reply?.Invoke(result, typeof(T));
}
