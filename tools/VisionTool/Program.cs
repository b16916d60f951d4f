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
            ["vocabulary"] => VocabularyTool.Run(folder: null),
            ["vocabulary", var folder] => VocabularyTool.Run(folder),
            ["rooms", var folder] => RoomTool.WriteDatasets(folder),
            ["map"] => RoomTool.SaveExampleMap(),
            ["photographs", var folder] => PhotographCheck.Run(folder),
            ["print", var dataFolder, .. var cards] => CardPrinter.Run(Path.GetFullPath(dataFolder), cards, Console.Out),
            _ => Usage(),
        };
    }

    private static int Usage()
    {
        Console.Error.WriteLine(
            """
            usage: tools/vision targets            rebuilds the target sets from the cards' faces
                   tools/vision photographs        fetches two real photographs (96 MB) and finds the one in the other
                   tools/vision vocabulary [DIR]   rebuilds the mapper's vocabulary from the card art, or from a folder of pictures
                   tools/vision rooms DIR          writes three rendered rooms as datasets, with the camera's true path
                   tools/vision map                rebuilds the saved map that the gallery shows
                   tools/print-cards               issues tags and writes a sheet of cards to print
            """
        );
        return 2;
    }
}
