namespace Tarvel;

/// <summary>
/// Raises events without letting one handler's exception affect the others: <c>logger.Raise(OnPlayerCreated, player)</c>.
/// </summary>
public static class Handlers
{
    /// <summary>
    /// Calls each handler of an event separately. An exception is logged, and stops neither the other handlers nor the
    /// caller.
    /// </summary>
    public static void Raise<THandler, TArgs>(this Logger logger, THandler? handlers, TArgs args, Action<THandler, TArgs> call)
        where THandler : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                call(handler, args);
            }
            catch (Exception exception)
            {
                logger.LogException(exception);
            }
        }
    }

    public static void Raise(this Logger logger, Action? handlers) => logger.Raise(handlers, 0, static (handler, _) => handler());

    public static void Raise<T>(this Logger logger, Action<T>? handlers, T value) =>
        logger.Raise(handlers, value, static (handler, value) => handler(value));

    public static void Raise<T1, T2>(this Logger logger, Action<T1, T2>? handlers, T1 first, T2 second) =>
        logger.Raise(handlers, (first, second), static (handler, args) => handler(args.first, args.second));
}
