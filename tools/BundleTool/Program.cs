if (args is not [var source, var output, .. var builds])
{
    Console.Error.WriteLine(
        """
        usage: tools/bundles SOURCE OUTPUT TARGET/SUBTARGET/LANGUAGE/VERSION...
        Packs each folder of SOURCE. OUTPUT/server is the root of a content server for the builds named;
        OUTPUT/program is the folder of built-in assets that comes with the game.
        """
    );
    return 2;
}

foreach (var (name, entry) in BundleBuilder.Build(source, output, builds).assetBundles)
    Console.WriteLine($"{name}: {entry.Size} bytes{(entry.InAppBundle ? ", built in" : "")}");
return 0;
