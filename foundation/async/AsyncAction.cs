namespace Tarvel;

/// <summary>An operation that calls back once when it is done, inside the call or later.</summary>
public delegate void AsyncActionSimple(Action callback);

public delegate void AsyncActionSimple<in T1>(T1 t1, Action callback);

public delegate void AsyncActionSimple<in T1, in T2>(T1 t1, T2 t2, Action callback);

public delegate void AsyncActionSimple<in T1, in T2, in T3>(T1 t1, T2 t2, T3 t3, Action callback);

/// <summary>An operation that calls back once with its result, inside the call or later.</summary>
public delegate void AsyncAction<out TCallbackResult>(Action<TCallbackResult> callback);

public delegate void AsyncAction<in T1, out TCallbackResult>(T1 t1, Action<TCallbackResult> callback);

public delegate void AsyncAction<in T1, in T2, out TCallbackResult>(T1 t1, T2 t2, Action<TCallbackResult> callback);

public delegate void AsyncAction<in T1, in T2, in T3, out TCallbackResult>(T1 t1, T2 t2, T3 t3, Action<TCallbackResult> callback);
