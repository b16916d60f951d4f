namespace Tarvel.Vision;

/// <summary>Builds the vocabulary with which a lost camera recognises places.</summary>
public interface IBagOfWords
{
    /// <summary>Forgets earlier captures, and collects the features of the frames that follow.</summary>
    void beginCapture();

    void endCapture();

    int getCapturedFrameCount();

    /// <summary>Blocks for some seconds.</summary>
    /// <returns>The size that <see cref="getSerialisedVocabulary"/> fills; 0 if too little was captured.</returns>
    int buildVocabulary();

    void getSerialisedVocabulary(Span<byte> dataOut);
}
