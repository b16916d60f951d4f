namespace Engine.UI;

/// <summary>Reports a component's changes to its world's <see cref="Stage"/>. Outside a world there is nothing to report.</summary>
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

        /// <summary>Sets a field, and requests a new sort of the draw order if the value changed.</summary>
        public void SetOrderProperty<T>(ref T field, T value)
        {
            if (EqualityComparer<T>.Default.Equals(field, value))
                return;
            field = value;
            component.MarkOrderDirty();
        }

        /// <summary>Sets a field, and requests a new layout if the value changed.</summary>
        public void SetLayoutProperty<T>(ref T field, T value)
        {
            if (EqualityComparer<T>.Default.Equals(field, value))
                return;
            field = value;
            component.MarkLayoutDirty();
        }
    }
}
