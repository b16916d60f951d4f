namespace Tarvel;

/// <summary>Asks the player for system permissions, such as using the camera.</summary>
public sealed class PermissionsManager : MonoSingleton<PermissionsManager>
{
    private static DevicePlatform Device => DevicePlatform.Current;

    public bool HasPermission(string permission) => Device.HasPermission(permission);

    public bool ShouldShowPermissionRationale(string permission) => Device.ShouldShowPermissionRationale(permission);

    public bool RequestPermission(string permission) => Device.RequestPermission(permission);

    public bool IsWaitingForUserResponse() => Device.IsWaitingForUserResponse();

    /// <summary>
    /// Requests a permission, after an explanation if the system advises one, and calls back with whether it was granted.
    /// </summary>
    /// <param name="onShowRationaleToUser">Shows the explanation and passes on whether the player agrees to be asked.</param>
    public void HandlePermission(string permission, Action<Action<bool>> onShowRationaleToUser, Action<bool> onComplete)
    {
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            if (HasPermission(permission))
            {
                onComplete(true);
                yield break;
            }

            if (ShouldShowPermissionRationale(permission))
            {
                var explanation = new WaitForCallback<bool>(onShowRationaleToUser);
                yield return explanation;
                if (!explanation.Result)
                {
                    onComplete(false);
                    yield break;
                }
            }

            if (!RequestPermission(permission))
            {
                onComplete(false);
                yield break;
            }
            while (IsWaitingForUserResponse())
                yield return null;
            onComplete(HasPermission(permission));
        }
    }
}
