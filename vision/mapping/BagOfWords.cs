using Tarvel.Vision;

namespace Tarvel;

/// <summary>The calls of the vocabulary module. <see cref="IBagOfWords"/> says what each does.</summary>
public sealed class BagOfWords
{
    private readonly IBagOfWords module = VisionLibrary.Current.BagOfWords;

    public void BeginCapture() => module.beginCapture();

    public void EndCapture() => module.endCapture();

    public int GetCapturedFrameCount() => module.getCapturedFrameCount();

    public int BuildVocabulary() => module.buildVocabulary();

    public void GetSerialisedVocabulary(byte[] dataOut) => module.getSerialisedVocabulary(dataOut);
}
