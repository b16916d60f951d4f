using System.Numerics;
using Desktop;
using Color = Engine.Color;

namespace Tests;

/// <summary>Builds a draw list by hand, in pixels from the lower left.</summary>
internal sealed class Sketch(int width, int height)
{
    private readonly DrawList list = new();

    public RenderTexture Target { get; } = new(width, height);

    public void Quad(
        Rect bounds,
        Color32 color,
        Texture? texture = null,
        Rect? uv = null,
        Material? material = null,
        MaskUse mask = MaskUse.Inside,
        byte level = 0,
        Rect? clip = null
    )
    {
        var part = uv ?? new Rect(0, 0, 1, 1);
        Add(
            new DrawCommand
            {
                Material = material ?? Material.Default,
                Texture = texture,
                Mask = mask,
                MaskLevel = level,
                Clip = clip,
            },
            [0, 1, 2, 0, 2, 3],
            new Vertex(new Vector3(bounds.XMin, bounds.YMin, 0), color, new Vector2(part.XMin, part.YMin)),
            new Vertex(new Vector3(bounds.XMin, bounds.YMax, 0), color, new Vector2(part.XMin, part.YMax)),
            new Vertex(new Vector3(bounds.XMax, bounds.YMax, 0), color, new Vector2(part.XMax, part.YMax)),
            new Vertex(new Vector3(bounds.XMax, bounds.YMin, 0), color, new Vector2(part.XMax, part.YMin))
        );
    }

    public void Add(DrawCommand command, uint[] indices, params ReadOnlySpan<Vertex> vertices)
    {
        var first = (uint)list.Vertices.Length;
        vertices.CopyTo(list.VertexArray.Add(vertices.Length));
        list.CommandArray.Add(command with { FirstIndex = list.Indices.Length, IndexCount = indices.Length });
        foreach (var index in indices)
            list.IndexArray.Add(first + index);
    }

    /// <summary>Draws all commands so far onto the target and reads it back.</summary>
    /// <param name="before">A texture that gets the same commands earlier in the frame.</param>
    public PixelTexture Draw(Window window, Color? background = null, RenderTexture? before = null)
    {
        SetPass(Target, background);
        window.Renderer.Begin(list);
        if (before is not null)
            window.Renderer.Draw(list, list.Passes[0] with { Target = before });
        return Finish(window);
    }

    /// <summary>Draws into the window, over its last frame, and reads that back.</summary>
    public PixelTexture DrawOnScreen(Window window)
    {
        window.Renderer.Capture = Target;
        window.Renderer.Begin(ToScreenList());
        var picture = Finish(window);
        window.Renderer.Capture = null;
        return picture;
    }

    public DrawList ToScreenList()
    {
        SetPass(target: null, background: null);
        return list;
    }

    private void SetPass(RenderTexture? target, Color? background)
    {
        list.PassArray.Clear();
        list.PassArray.Add(
            new CameraPass
            {
                View = Matrix4x4.CreateOrthographicOffCenterLeftHanded(0, Target.Width, 0, Target.Height, -1, 1),
                Background = background ?? Color.Black,
                ClearsDepth = true,
                Target = target,
                CommandCount = list.Commands.Length,
            }
        );
        list.Version++;
    }

    private PixelTexture Finish(Window window)
    {
        window.Renderer.Draw(list, list.Passes[0]);
        window.Renderer.End(list);
        var picture = new PixelTexture(Target.Width, Target.Height);
        window.Renderer.Read(Target, picture.Pixels);
        return picture;
    }
}
