/// <param name="m_col">Tints the picture.</param>
/// <param name="picture">A scene.</param>
public sealed record PlayMatData(Color m_col, string picture)
{
    public Sprite m_sprite => World.Current.Get<UISprites>().Scene(picture);
}
