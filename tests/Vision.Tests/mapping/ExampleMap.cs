/// <summary>The saved map in the content folder, so that a test of the bridge need not film a room first.</summary>
internal static class ExampleMap
{
    public static byte[] Bytes { get; } = File.ReadAllBytes(Path.Combine(Application.FindContent(), RoomTours.ExampleMapPath));

    /// <summary>A rig with that map, whose camera finds its place in the first frame.</summary>
    public static MappingRig Open(out RoomSource source)
    {
        source = new RoomSource(RoomTours.AroundTable());
        var rig = new MappingRig(source);
        rig.Map.Load(Bytes);
        // Until the vocabulary has arrived from its file, only the newest key frames would be tried.
        rig.Mapping.Mapping3d!.LoadBagOfWordsVocabulary(
            File.ReadAllBytes(Path.Combine(Application.FindContent(), MappingObject.VocabularyPath))
        );
        return rig;
    }

    public static byte[] CreateEmpty()
    {
        using var rig = new MappingRig(new TableSource(new TableScene()));
        return rig.Map.Save();
    }

    /// <summary>The root object whose name starts with a prefix; null if there is none.</summary>
    public static SceneObject? FindRoot(this MappingRig rig, string prefix) =>
        rig.World.Scenes.Active.Roots.SingleOrDefault(root => root.Name.StartsWith(prefix, StringComparison.Ordinal));
}
