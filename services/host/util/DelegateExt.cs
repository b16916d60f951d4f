using System.Reflection;

namespace Tarvel.Infrastructure;

public static class DelegateExt
{
    private static readonly Logger logger = Logging.GetLogger(typeof(DelegateExt));

    /// <summary>Calls every handler in order. An exception is logged and the next handler still runs.</summary>
    public static void InvokeAndLogExceptions(this Delegate? invocations, params object?[] args) =>
        logger.Raise(invocations, args, static (handler, args) => handler.InvokeUnwrapped(args));

    /// <summary>Like <see cref="Delegate.DynamicInvoke"/>, but throws the handler's own exception.</summary>
    public static object? InvokeUnwrapped(this Delegate handler, object?[] args) =>
        handler.GetType().GetMethod(nameof(Action.Invoke))!.Invoke(handler, BindingFlags.DoNotWrapExceptions, null, args, null);
}
