namespace Tarvel;

public static class MappingObject
{
    /// <summary>Where <c>tools/vision vocabulary</c> writes, relative to the content folder.</summary>
    public const string VocabularyPath = "vision/orb.vocabulary";

    /// <summary>
    /// The vision object with a mapper and its four mirrors, which start idle. It is inactive: activating it starts the engine.
    /// </summary>
    public static SceneObject Build(CameraBehaviour camera)
    {
        var vision = VisionObject.Build(camera);
        var driver = vision.Get<VexilVBehaviour>()!;
        var mapping = vision.Add(new Mapping3dBehaviour { vocabularyLoadPathOrb = VocabularyPath });
        vision.Add(new KeyFrameTracker { mapping3dBehaviour = mapping });
        vision.Add(new MapPointTracker { mapping3dBehaviour = mapping, vexilVBehaviour = driver });
        vision.Add(new FlowTracker { mapping3dBehaviour = mapping });
        vision.Add(
            new SurfaceTracker
            {
                mapping3dBehaviour = mapping,
                vexilVBehaviour = driver,
                surfaceFrontMaterial = MapShaders.CreateSurfaceMaterial(new Color(0.95f, 0.75f, 0.3f, 0.22f)),
                surfaceBackMaterial = MapShaders.CreateSurfaceMaterial(new Color(0.9f, 0.25f, 0.25f, 0.22f)),
            }
        );
        return vision;
    }
}
