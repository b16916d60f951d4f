namespace Tarvel;

public enum ModuleType
{
    RECOGNITION2D = 0,
    TAGGING = 1,
    TRACKING2D = 2,
    TRACKING3D = 3,
    MAPPING3D = 4,
    BAGOFWORDS = 5,
    MARKREADER2D = 6,
}
