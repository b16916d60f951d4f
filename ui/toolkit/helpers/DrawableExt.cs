/// <summary>Operations on every <see cref="Drawable"/> of an object and its descendants, active or not.</summary>
public static class DrawableExt
{
    extension(SceneObject root)
    {
        public void SetRenderState(bool state)
        {
            foreach (var drawable in root.GetAllInChildren<Drawable>(includeInactive: true))
                drawable.IsEnabled = state;
        }

        public void SetRenderStateByTag(string tag, bool state)
        {
            foreach (var drawable in root.GetAllInChildren<Drawable>(includeInactive: true))
                if (drawable.Object.Tag == tag)
                    drawable.IsEnabled = state;
        }

        public void SetLayerRecursivelyOnAllRenderers(int layer)
        {
            foreach (var drawable in root.GetAllInChildren<Drawable>(includeInactive: true))
                drawable.Object.Layer = layer;
        }
    }
}
