/// <summary>Scans printed cards with the camera.</summary>
[ClientTopBar(ClientTopBarAttribute.TopLeftButtonFunctionType.Back, showHomeButton: false, lowProfileMode: true)]
public sealed class ClientARCameraUI : ClientUIScreen;
