using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

public class RemoteCallAnalyserTests
{
    private const string Halves = """
        using System;
        using System.Collections.Generic;
        using Tarvel;

        class Fruit : NetworkSerialisable { public virtual void Serialise(NetworkWriter w) { } public virtual void Deserialise(NetworkReader r) { } }
        class Apple : Fruit { }

        class Server : NetworkBehaviour
        {
            [NetworkRPC] void Pay(int amount, string why) { }
            [NetworkRPC] void Pick(List<Fruit> fruits, Action<bool> reply) { }
            [NetworkRPC] DayOfWeek Day() => default;
            [NetworkRPC] void Eat(Fruit fruit) { }
            [NetworkRPC] void Follow(NetworkBehaviour whom) { }
            [NetworkRPC] void Pass(NetworkReader rest) { }
        }

        class Client : NetworkBehaviour
        {
            void Call(Fruit fruit, Apple apple, NetworkReader reader)
            {
                CALLS
            }
        }
        """;

    /// <summary>Each call, and the compiler error that it must cause.</summary>
    private static readonly (string Call, string? Complaint)[] calls =
    [
        ("""NetworkRPC("Pay", 3, "rent")""", null),
        ("""NetworkRPC("Pay", (short)3, "rent")""", "Server.Pay takes int as argument 1, not short"),
        ("""NetworkRPC("Pay", 3, null)""", "argument 2 is null, which cannot be serialised"),
        ("""NetworkRPC("Pay", 3)""", "Server.Pay takes 2 arguments, not 1"),
        ("""NetworkRPC("Pay", DayOfWeek.Friday, "rent")""", null),
        ("""NetworkRPC("Pay", reader)""", null),
        ("""NetworkRPC("Pass", 1L, 2f)""", null),
        ("""NetworkRPC("Pya", 3, "rent")""", "no method marked [NetworkRPC] has this name"),
        ("""NetworkRPC("Eat", apple)""", "Server.Eat takes Fruit as argument 1, not Apple"),
        ("""NetworkRPC("Follow", this)""", null),
        ("""NetworkRPCWithReply<bool>("Pick", new[] { fruit })""", null),
        ("""NetworkRPCWithReply<int>("Pick", new List<Fruit>())""", "Server.Pick replies with bool, not int"),
        ("""NetworkRPCWithReply<bool>("Eat", fruit)""", "Server.Eat sends no reply"),
        ("""NetworkRPCWithReply<int>("Day")""", null),
    ];

    [Fact]
    public async Task ACallThatDoesNotFitItsMethodDoesNotCompile()
    {
        var stop = TestContext.Current.CancellationToken;
        var source = Halves.Replace("CALLS", string.Join("; ", calls.Select(call => call.Call)) + ";");
        var references = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(':')
            .Select(path => MetadataReference.CreateFromFile(path));
        var compilation = CSharpCompilation.Create(
            "Halves",
            [CSharpSyntaxTree.ParseText(source, cancellationToken: stop)],
            references,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary)
        );
        compilation.GetDiagnostics(stop).Where(diagnostic => diagnostic.Severity == DiagnosticSeverity.Error).ShouldBeEmpty();
        var diagnostics = await compilation.WithAnalyzers([new RemoteCallAnalyser()]).GetAnalyzerDiagnosticsAsync(stop);
        var complaints = diagnostics.ToDictionary(
            diagnostic => source.Substring(diagnostic.Location.SourceSpan.Start, diagnostic.Location.SourceSpan.Length),
            diagnostic => diagnostic.GetMessage().Split(": ", 2)[1]
        );
        calls.Select(call => (call.Call, complaints.GetValueOrDefault(call.Call))).ShouldBe(calls);
    }
}
