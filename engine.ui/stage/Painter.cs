using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.UI;

/// <summary>
/// Turns the drawing order into the draw list of a frame. A first walk builds what changed and finds out whether the
/// picture differs from the last one at all; only then a second one fills the list.
/// </summary>
internal sealed class Painter
{
    private ulong signature;

    public DrawList List { get; } = new();

    public void Paint(IReadOnlyList<DrawingPass> passes, Vector2 screen)
    {
        var now = new Signature();
        var moves = false;
        for (var i = 0; i < passes.Count; i++) Look(passes[i], screen, ref now, ref moves);
        List.IsStill = now.Value == signature && !moves;
        if (now.Value == signature) return;
        signature = now.Value;

        List.Version++;
        List.VertexArray.Clear();
        List.IndexArray.Clear();
        List.CommandArray.Clear();
        List.PassArray.Clear();
        for (var i = 0; i < passes.Count; i++) Fill(passes[i], screen);
    }

    private static void Look(DrawingPass pass, Vector2 screen, ref Signature now, ref bool moves)
    {
        if (pass.Camera is { IsLive: false }) return;
        now.Add(ViewOf(pass, screen).GetHashCode());
        now.Add(pass.Camera?.Background.GetHashCode() ?? 0);
        now.Add(RuntimeHelpers.GetHashCode(pass.Camera?.Target));
        var layers = pass.Camera?.Layers ?? uint.MaxValue;
        foreach (ref var step in pass.Steps.Items)
        {
            var it = step.Drawable;
            step.IsSeen = it.IsLive && it.Around.Canvas is not { IsShown: false } && (layers >> it.Object.Layer & 1) != 0 && it.Prepare(it.Around.Group?.TotalAlpha ?? 1);
            if (!step.IsSeen) continue;
            var material = it.Material ?? Material.Default;
            moves |= material.Shader.IsAnimated;
            now.Add(RuntimeHelpers.GetHashCode(it));
            now.Add(it.Version);
            now.Add(RuntimeHelpers.GetHashCode(material) + material.Version);
            if (it.Texture is { } texture) now.Add(RuntimeHelpers.GetHashCode(texture) + texture.Version);
            if (it.Around.Mask is { } mask) now.Add(mask.Visible.GetHashCode());
        }
    }

    private void Fill(DrawingPass pass, Vector2 screen)
    {
        if (pass.Camera is { IsLive: false }) return;
        var view = ViewOf(pass, screen);
        var target = pass.Camera?.TargetSize ?? screen;
        var firstCommand = List.CommandArray.Count;
        RectMask? lastMask = null;
        Rect? lastClip = null;
        foreach (ref var step in pass.Steps.Items)
        {
            if (!step.IsSeen) continue;
            var it = step.Drawable;
            // What lies wholly inside its mask needs no clipping, and so shares a command with its neighbours.
            var mask = it.Around.Mask;
            if (mask is not null && mask.Visible.Contains(it.BoundsMin, it.BoundsMax)) mask = null;
            if (!ReferenceEquals(mask, lastMask)) (lastMask, lastClip) = (mask, mask?.ClipFor(view, target));
            if (lastClip is { Width: <= 0 } or { Height: <= 0 }) continue;
            Add(it, step, lastClip);
        }
        List.PassArray.Add(new CameraPass
        {
            View = view,
            Target = pass.Camera?.Target,
            // Without any camera, the overlay has to clean the screen itself.
            Background = pass.Camera is { } camera ? camera.Background : HasScreenPass() ? null : Color.Black,
            ClearsDepth = true,
            FirstCommand = firstCommand,
            CommandCount = List.CommandArray.Count - firstCommand,
            Camera = pass.Camera,
        });
    }

    private void Add(Drawable it, in DrawingStep step, Rect? clip)
    {
        var corners = it.Corners;
        var indices = it.Mesh.Indices;
        var first = (uint)List.VertexArray.Count;
        var firstIndex = List.IndexArray.Count;
        corners.CopyTo(List.VertexArray.Add(corners.Length));
        var added = List.IndexArray.Add(indices.Length);
        for (var i = 0; i < added.Length; i++) added[i] = first + indices[i];

        var material = it.Material ?? Material.Default;
        if (List.CommandArray.Count > 0 && (List.PassArray.Count == 0 || !StartsPass()))
        {
            ref var last = ref List.CommandArray[List.CommandArray.Count - 1];
            if (ReferenceEquals(last.Material, material) && ReferenceEquals(last.Texture, it.Texture) && last.Clip == clip
                && last.Topology == it.Mesh.Topology && last.Mask == step.Mask && last.MaskLevel == step.MaskLevel)
            {
                last.IndexCount += added.Length;
                return;
            }
        }
        List.CommandArray.Add(new DrawCommand
        {
            Material = material,
            Texture = it.Texture,
            Clip = clip,
            FirstIndex = firstIndex,
            IndexCount = added.Length,
            Topology = it.Mesh.Topology,
            Mask = step.Mask,
            MaskLevel = step.MaskLevel,
        });

        // A command belongs to one pass only.
        bool StartsPass()
        {
            ref readonly var before = ref List.PassArray[List.PassArray.Count - 1];
            return List.CommandArray.Count == before.FirstCommand + before.CommandCount;
        }
    }

    private bool HasScreenPass()
    {
        foreach (ref readonly var pass in List.Passes)
            if (pass.Target is null) return true;
        return false;
    }

    /// <summary>The overlay shows the world as pixels, from the lower left corner of the screen.</summary>
    private static Matrix4x4 ViewOf(DrawingPass pass, Vector2 screen) => pass.Camera is { } camera
        ? camera.View(camera.TargetSize.X / camera.TargetSize.Y)
        : Matrix4x4.CreateOrthographicOffCenterLeftHanded(0, screen.X, 0, screen.Y, -10000, 10000);

    /// <summary>A running hash of all that decides what a picture looks like.</summary>
    private struct Signature
    {
        public ulong Value = 14695981039346656037;

        public Signature() { }

        public void Add(int value) => Value = (Value ^ (uint)value) * 1099511628211;
    }
}
