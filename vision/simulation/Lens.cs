namespace Tarvel.Vision;

/// <summary>What a real camera does to a picture.</summary>
/// <param name="BlurPixels">The standard deviation of the defocus.</param>
/// <param name="Noise">The standard deviation of the sensor's noise, in levels of 255.</param>
/// <param name="Exposure">Multiplies every colour.</param>
/// <param name="JpegQuality">Of a webcam that compresses its pictures, up to 100. 0 for one that does not.</param>
public sealed record Lens(float BlurPixels = 0.8f, float Noise = 3, float Exposure = 0.9f, int JpegQuality = 0);
