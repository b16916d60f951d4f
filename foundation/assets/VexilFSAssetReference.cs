namespace Tarvel;

/// <summary>Names one file in one bundle.</summary>
public sealed record VexilFSAssetReference(string assetBundleName, string assetPath);
