using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

/// <summary>
/// Checks each remote call against the handler that it names. Arguments are serialised without their types, so a short
/// in place of an int would silently shift all later arguments.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class RemoteCallAnalyser : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Mismatch = new(
        "CALL1",
        "A remote call does not match its handler",
        "{0}",
        "Network",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Mismatch];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            var handlers = new Lazy<ILookup<string, Handler>>(() => Handler.FindAll(start.Compilation));
            start.RegisterOperationAction(operation => Check(operation, handlers), OperationKind.Invocation);
        });
    }

    private static void Check(OperationAnalysisContext context, Lazy<ILookup<string, Handler>> handlers)
    {
        var call = (IInvocationOperation)context.Operation;
        var method = call.TargetMethod;
        if (method.Name is not ("NetworkRPC" or "NetworkRPCWithReply") || method.ContainingNamespace.ToDisplayString() != "Tarvel")
            return;
        if (call.Arguments.Length == 0 || call.Arguments[0].Value.ConstantValue.Value is not string name)
            return;
        if (ArgumentsOf(call) is not { } arguments)
            return;

        var reply = method.Name == "NetworkRPCWithReply" ? method.TypeArguments[0] : null;
        var complaints = handlers.Value[name].Select(handler => handler.FindMismatch(arguments, reply)).ToList();
        if (complaints.Contains(null))
            return;
        var text = complaints.FirstOrDefault() ?? "no method marked [NetworkRPC] has this name";
        context.ReportDiagnostic(Diagnostic.Create(Mismatch, call.Syntax.GetLocation(), $"Remote call of {name}: {text}"));
    }

    /// <summary>Returns the static types of a call's arguments, or null if they are not known.</summary>
    private static List<ITypeSymbol?>? ArgumentsOf(IInvocationOperation call)
    {
        var types = new List<ITypeSymbol?>();
        foreach (var argument in call.Arguments.Skip(1))
        {
            if (argument.ArgumentKind != ArgumentKind.ParamArray)
            {
                if (argument.Parameter!.Type is IArrayTypeSymbol || argument.Parameter.Type.Name == "Arguments")
                    return null; // passed on from elsewhere
                types.Add(TypeOf(argument.Value));
            }
            else if (argument.Value is IArrayCreationOperation { Initializer: { } elements })
            {
                types.AddRange(elements.ElementValues.Select(TypeOf));
            }
        }
        return types;
    }

    private static ITypeSymbol? TypeOf(IOperation value)
    {
        while (value is IConversionOperation { IsImplicit: true, OperatorMethod: null } conversion)
            value = conversion.Operand;
        return value.Type;
    }
}
