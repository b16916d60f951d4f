namespace Tarvel;

public enum VexilFSAssetStatusCode
{
    WAITING_FOR_BUNDLE,
    ONDISK,
    AVAILABLE,
    MISSING,
}

/// <summary>
/// A handle on one file of a bundle, which fills in over the next frames. Poll <see cref="IsAcquisitionComplete"/>; then
/// each <see cref="GetAsset{T}"/> needs its <see cref="ReleaseAsset"/>.
/// </summary>
public sealed class VexilFSAsset
{
    private readonly VexilFSAssetBundle containingBundle;
    private readonly string assetPath;
    private int refCount;

    internal VexilFSAsset(VexilFSAssetBundle containingBundle, string assetPath)
    {
        this.containingBundle = containingBundle;
        this.assetPath = assetPath;
        Status = containingBundle.Status switch
        {
            VexilFSAssetBundleStatusCode.AVAILABLE => VexilFSAssetStatusCode.ONDISK,
            VexilFSAssetBundleStatusCode.MISSING => VexilFSAssetStatusCode.MISSING,
            _ => VexilFSAssetStatusCode.WAITING_FOR_BUNDLE,
        };
    }

    public VexilFSAssetStatusCode Status { get; private set; }

    /// <summary>A missing file is complete, too: nothing more will come.</summary>
    public bool IsAcquisitionComplete() => Status is VexilFSAssetStatusCode.AVAILABLE or VexilFSAssetStatusCode.MISSING;

    /// <summary>0 to 100, of the bundle.</summary>
    public int GetDownloadPercent() => containingBundle.GetDownloadPercent();

    /// <summary>The file's content, a <see cref="string"/> or an array of bytes.</summary>
    public T GetAsset<T>()
        where T : class
    {
        if (Status != VexilFSAssetStatusCode.AVAILABLE)
            throw new InvalidOperationException($"Cannot GetAsset() on asset which isn't available. Current status: {Status}");
        refCount++;
        return containingBundle.Bundle!.Get<T>(assetPath);
    }

    /// <summary>The last release of all handles unloads the bundle.</summary>
    public void ReleaseAsset()
    {
        if (Status != VexilFSAssetStatusCode.AVAILABLE)
            throw new InvalidOperationException($"Cannot ReleaseAsset() on asset which isn't available. Current status: {Status}");
        if (refCount == 0)
            throw new InvalidOperationException($"refCount < 0 on VexilFS asset: {assetPath}");
        if (--refCount > 0)
            return;
        Status = VexilFSAssetStatusCode.ONDISK;
        containingBundle.ReleaseAsset(assetPath);
    }

    internal void Acquire() =>
        Status = (Status, containingBundle.Status) switch
        {
            (_, VexilFSAssetBundleStatusCode.MISSING) => VexilFSAssetStatusCode.MISSING,
            (VexilFSAssetStatusCode.WAITING_FOR_BUNDLE, VexilFSAssetBundleStatusCode.AVAILABLE) => VexilFSAssetStatusCode.ONDISK,
            (VexilFSAssetStatusCode.ONDISK, VexilFSAssetBundleStatusCode.AVAILABLE) => containingBundle.Bundle!.Contains(assetPath)
                ? VexilFSAssetStatusCode.AVAILABLE
                : VexilFSAssetStatusCode.MISSING,
            _ => Status,
        };
}
