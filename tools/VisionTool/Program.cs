namespace VisionTool;

internal static class Program
{
    private static int Main(string[] args)
    {
        if (!OpenCv.TryLoad())
        {
            Console.Error.WriteLine("OpenCV's native library does not load on this system.");
            return 1;
        }
        return args switch
        {
            ["targets"] => TargetSetBuilder.Run(),
            ["photographs", var folder] => PhotographCheck.Run(folder),
            ["print", var dataFolder, .. var cards] => CardPrinter.Run(Path.GetFullPath(dataFolder), cards, Console.Out),
            _ => Usage(),
        };
    }

    private static int Usage()
    {
        Console.Error.WriteLine(
            """
            usage: tools/vision targets       rebuilds the target sets from the cards' faces
                   tools/vision photographs   fetches two real photographs (96 MB) and finds the one in the other
                   tools/print-cards          issues tags and writes a sheet of cards to print
            """
        );
        return 2;
    }
}
