using BundleStatus = Tarvel.VexilFSAssetBundleStatusCode;

namespace Tarvel;

public enum VexilFSAssetStatusCode
{
    WAITING_FOR_BUNDLE,
    ONDISK,
    AVAILABLE,
    MISSING,
}

/// <summary>
/// A handle to one file of a bundle, which loads over the next frames. Poll <see cref="IsAcquisitionComplete"/>, then pair each
/// <see cref="GetAsset{T}"/> with a <see cref="ReleaseAsset"/>.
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
            BundleStatus.AVAILABLE => VexilFSAssetStatusCode.ONDISK,
            BundleStatus.MISSING => VexilFSAssetStatusCode.MISSING,
            BundleStatus.RELEASED => throw new InvalidOperationException(
                $"Cannot construct VexilFSAsset: unknown parent bundle status: {containingBundle.Status}"
            ),
            _ => VexilFSAssetStatusCode.WAITING_FOR_BUNDLE,
        };
    }

    public VexilFSAssetStatusCode Status { get; private set; }

    /// <summary>Returns whether loading has ended, also if the file is missing.</summary>
    public bool IsAcquisitionComplete() => Status is VexilFSAssetStatusCode.AVAILABLE or VexilFSAssetStatusCode.MISSING;

    /// <summary>Returns the download progress of the file's bundle, from 0 to 100.</summary>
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
        Status = Status switch
        {
            VexilFSAssetStatusCode.WAITING_FOR_BUNDLE => AcquireDownloading(containingBundle.Status),
            VexilFSAssetStatusCode.ONDISK => AcquireOnDisk(containingBundle.Status),
            VexilFSAssetStatusCode.AVAILABLE => Status,
            VexilFSAssetStatusCode.MISSING => throw new InvalidOperationException("Cannot Acquire() on asset which is missing"),
            _ => throw new InvalidOperationException($"Cannot Acquire() on VexilFSAsset: unknown status: {Status}"),
        };

    private static VexilFSAssetStatusCode AcquireDownloading(BundleStatus bundle) =>
        bundle switch
        {
            BundleStatus.CHECKING or BundleStatus.DOWNLOADING or BundleStatus.LOADING => VexilFSAssetStatusCode.WAITING_FOR_BUNDLE,
            BundleStatus.AVAILABLE => VexilFSAssetStatusCode.ONDISK,
            BundleStatus.MISSING => VexilFSAssetStatusCode.MISSING,
            BundleStatus.CREATED => throw new InvalidOperationException("Asset container now CREATED after being DOWNLOADING"),
            _ => throw new InvalidOperationException($"Cannot AcquireDownloading() on VexilFSAsset: unknown  container status: {bundle}"),
        };

    private VexilFSAssetStatusCode AcquireOnDisk(BundleStatus bundle) =>
        bundle switch
        {
            BundleStatus.AVAILABLE when containingBundle.Bundle!.Contains(assetPath) => VexilFSAssetStatusCode.AVAILABLE,
            BundleStatus.AVAILABLE or BundleStatus.MISSING => VexilFSAssetStatusCode.MISSING,
            BundleStatus.CREATED or BundleStatus.CHECKING or BundleStatus.DOWNLOADING => throw new InvalidOperationException(
                $"Asset container now {bundle} after being AVAILABLE"
            ),
            _ => throw new InvalidOperationException($"Cannot AcquireOnDisk() on VexilFSAsset: unknown  container status: {bundle}"),
        };
}
