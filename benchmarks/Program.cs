// Each measurement ends with rows "name: number", so that figures can be followed over time.
var measurements = new Dictionary<string, Action>
{
    ["window"] = WindowBenchmark.Run,
};

if (args.Length != 1 || !measurements.TryGetValue(args[0], out var measure))
{
    Console.Error.WriteLine($"usage: ./bench WORD, where WORD is one of: {string.Join(", ", measurements.Keys)}");
    return 2;
}
measure();
return 0;
