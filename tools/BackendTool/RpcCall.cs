/// <summary>One call that a <see cref="BackendService"/> is handling. Only its first answer is sent.</summary>
public sealed class RpcCall(long instanceId, JContainer parameters, JsonRpcServer.ReplyHandler? reply)
{
    /// <summary>The calling game server's id in discovery, or 0 if it did not find this service through discovery.</summary>
    public long InstanceId => instanceId;

    public JContainer Parameters => parameters;

    /// <param name="result">A <see cref="JToken"/>, or any object that can be serialised, such as an anonymous one.</param>
    public void Reply(object? result = null) => Answer(error: null, ToToken(result));

    public void Fail(int code, string message, object? data = null) => Fail(new RpcError(code, message, ToToken(data)));

    public void Fail(RpcError error) => Answer(error, result: null);

    private static JToken? ToToken(object? value) => value is null ? null : value as JToken ?? JToken.FromObject(value);

    private void Answer(RpcError? error, JToken? result)
    {
        reply?.Invoke(error, result);
        reply = null;
    }
}
