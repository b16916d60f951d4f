namespace Tarvel;

public static class GooglePlayAvailability
{
    public static bool IsGooglePlaySupportedOnThisPlatform => DevicePlatform.Current.HasPlayServices;

    /// <summary>Whether the play services are available. False also if the check fails.</summary>
    public static bool IsGooglePlayServicesAvailable
    {
        get
        {
            try
            {
                return DevicePlatform.Current.ArePlayServicesAvailable();
            }
            catch (Exception exception)
            {
                World.Current.Log.Exception(exception);
                return false;
            }
        }
    }

    /// <summary>Calls back once, on whichever thread the system answers.</summary>
    public static void MakeGooglePlayServicesAvailable(Action<bool> onComplete)
    {
        try
        {
            DevicePlatform.Current.MakePlayServicesAvailable(onComplete);
        }
        catch (Exception exception)
        {
            World.Current.Log.Exception(exception);
            onComplete(false);
        }
    }
}
