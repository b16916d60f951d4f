/// <summary>Asks the server for a new player's next training match. The lobby's formation then takes the player into it.</summary>
[ClientUIOverlay(typeof(ClientTopBarOverlayUI), show: false)]
public sealed class ClientTrainingMatchLoaderUI : ClientUIScreen, IRegisteredUI
{
    /// <summary>Switches to this screen under the opaque cover.</summary>
    public static void Enter()
    {
        ClientUI.Instance.OpaqueLoadingScreen.Show(ClientLoaderUI.InitialLoadingScreen);
        ClientUI.Instance.SwitchScreen<ClientTrainingMatchLoaderUI>();
    }

    public SceneObject Build() => TitlePicture.Create();
}
