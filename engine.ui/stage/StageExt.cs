namespace Engine.UI;

/// <summary>Reports a component's changes to its world's <see cref="Stage"/>. Both methods do nothing outside a world.</summary>
internal static class StageExt
{
    extension(Component component)
    {
        /// <summary>Requests a new sort of the draw order before the next frame is drawn.</summary>
        public void MarkOrderDirty()
        {
            if (component.HasObject && component.Object.World is { } world)
                Stage.Of(world).MarkOrder();
        }

        /// <summary>Requests a new layout of the component's object before the next frame is drawn.</summary>
        public void MarkLayoutDirty()
        {
            if (component.HasObject && component.Object.World is { } world)
                Stage.Of(world).Layout.Mark(component.Object);
        }
    }
}
