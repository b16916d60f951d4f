namespace Tarvel;

/// <summary>Where a flat target lies before the camera: its centre and three unit vectors. All zero when there is no pose.</summary>
public readonly record struct TargetPose(Vector3 CentreOfImage, Vector3 RightAlongImage, Vector3 DownAlongImage, Vector3 IntoImage);
