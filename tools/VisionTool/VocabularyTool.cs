namespace VisionTool;

/// <summary>Shows pictures to the engine's vocabulary module through the camera, and saves what it builds.</summary>
public static class VocabularyTool
{
    /// <param name="folder">Null uses the card art, which has nothing in common with the rooms that the mapper is tested in.</param>
    public static int Run(string? folder)
    {
        var content = Application.FindContent();
        var files =
            folder is null ? Directory.GetFiles(Path.Combine(content, "pictures", "cards")).Where(static file => !file.Contains(".figure."))
            : Directory.Exists(folder) ? Directory.GetFiles(folder)
            : [];
        var pictures = files.Order(StringComparer.Ordinal).ToList();
        var path = Path.Combine(content, MappingObject.VocabularyPath);
        if (!TryBuild(pictures, path))
        {
            Console.Error.WriteLine($"{folder} holds too few pictures with corners in them.");
            return 1;
        }
        Console.WriteLine(path);
        return 0;
    }

    /// <summary>False, and no file is written, if the pictures have too few features.</summary>
    public static bool TryBuild(IReadOnlyList<string> pictures, string path)
    {
        if (pictures.Count == 0)
            return false;
        using var world = new World(randomSeed: 1);
        using var scope = world.Enter();
        CameraPlugins.Use(new PictureSource(pictures, RoomSource.FieldOfView));
        var camera = new CameraBehaviour { InitializeCameraImmediately = false, cameraCaptureFormat = PresetCaptureFormatType.SMALL_30FPS };
        var behaviour = new BagOfWordsBehaviour { vocabularySavePath = path };
        world.Add(new SceneObject("Vocabulary") { Components = [new VexilVBehaviour(), camera, behaviour] });
        camera.InitializeCamera(static answer => answer(true), static _ => { });

        var module = behaviour.BagOfWords!;
        module.BeginCapture();
        for (var i = 0; i < pictures.Count; i++)
            world.Step(i == 0 ? 0 : ScanRig.FrameSeconds);
        module.EndCapture();

        var bytes = new byte[module.BuildVocabulary()];
        if (bytes.Length == 0)
            return false;
        module.GetSerialisedVocabulary(bytes);
        Directory.CreateDirectory(Path.GetDirectoryName(behaviour.vocabularySavePath)!);
        File.WriteAllBytes(behaviour.vocabularySavePath, bytes);
        return true;
    }
}
