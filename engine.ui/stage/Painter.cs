using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.UI;

/// <summary>
/// Builds the draw list of a frame. A first pass rebuilds changed meshes and hashes the frame. The list is filled again only if the
/// hash differs from the previous frame's.
/// </summary>
internal sealed class Painter
{
    private const int MaxBatchesBack = 24;

    private GrowingArray<Batch> batches = new(64);
    private ulong signature;

    public DrawList List { get; } = new();

    public void Paint(List<DrawingPass> passes, Vector2 screen)
    {
        var now = new Signature();
        var isAnimated = false;
        for (var i = 0; i < passes.Count; i++)
            PrepareAndHash(passes[i], screen, ref now, ref isAnimated);
        List.IsStill = now.Value == signature && !isAnimated;
        if (now.Value == signature)
            return;
        signature = now.Value;

        List.Version++;
        List.VertexArray.Clear();
        List.IndexArray.Clear();
        List.CommandArray.Clear();
        List.PassArray.Clear();
        for (var i = 0; i < passes.Count; i++)
            Fill(passes[i], screen);
    }

    private static void PrepareAndHash(DrawingPass pass, Vector2 screen, ref Signature now, ref bool isAnimated)
    {
        now.Add(ViewOf(pass, screen).GetHashCode());
        now.Add(pass.Camera?.Background.GetHashCode() ?? 0);
        now.Add(RuntimeHelpers.GetHashCode(pass.Camera?.Target));
        var layers = pass.Camera?.Layers ?? uint.MaxValue;
        foreach (ref var step in pass.Steps.Items)
        {
            var it = step.Drawable;
            step.IsSeen =
                it.IsLive
                && it.Inherited.Canvas is not { IsShown: false }
                && (layers >> it.Object.Layer & 1) != 0
                && it.Prepare(it.Inherited.Group?.TotalAlpha ?? 1);
            if (!step.IsSeen)
                continue;
            var material = it.Material ?? Material.Default;
            isAnimated |= material.Shader.IsAnimated;
            now.Add(RuntimeHelpers.GetHashCode(it));
            now.Add(it.Version);
            now.Add((int)step.Mask << 8 | step.MaskLevel);
            now.Add(RuntimeHelpers.GetHashCode(material) + material.Version + material.TextureVersion);
            if (it.Texture is { } texture)
                now.Add(RuntimeHelpers.GetHashCode(texture) + texture.Version);
            if (it.Inherited.Mask is { } mask)
                now.Add(HashCode.Combine(mask.Visible, mask.Fade));
        }
    }

    private void Fill(DrawingPass pass, Vector2 screen)
    {
        var view = ViewOf(pass, screen);
        var target = pass.Camera?.TargetSize ?? screen;
        // World-space bounds show what overlaps only in an unrotated orthographic view.
        var isFlat = pass.Camera is null || (pass.Camera.IsOrthographic && pass.Camera.Placement.Rotation == Quaternion.Identity);
        RectMask? lastMask = null;
        Rect? lastClip = null;
        Edges lastFade = default;
        batches.Clear();
        var steps = pass.Steps.Items;
        for (var i = 0; i < steps.Length; i++)
        {
            ref var step = ref steps[i];
            if (!step.IsSeen)
                continue;
            var it = step.Drawable;
            // A drawable that is wholly inside its mask needs no clipping, so it can be batched with its neighbours.
            var mask = it.Inherited.Mask;
            if (mask is not null && isFlat && mask.Fade == default && mask.Visible.Contains(it.BoundsMin, it.BoundsMax))
                mask = null;
            if (!ReferenceEquals(mask, lastMask))
            {
                lastMask = mask;
                lastClip = mask?.ClipFor(view, target);
                lastFade = mask?.FadeFor(view, target) ?? default;
            }
            if (lastClip is { Width: <= 0 } or { Height: <= 0 })
                continue;

            step.Next = -1;
            step.FirstVertex = (uint)List.VertexArray.Count;
            it.WorldVertices.CopyTo(List.VertexArray.Add(it.WorldVertices.Length));
            ref var batch = ref FindBatch(it, step, lastClip, lastFade, isFlat);
            if (batch.Last >= 0)
                steps[batch.Last].Next = i;
            else
                batch.First = i;
            batch.Last = i;
        }

        var firstCommand = List.CommandArray.Count;
        foreach (ref var batch in batches.Items)
        {
            batch.Command.FirstIndex = List.IndexArray.Count;
            for (var i = batch.First; i >= 0; i = steps[i].Next)
            {
                var indices = steps[i].Drawable.Mesh.Indices;
                var added = List.IndexArray.Add(indices.Length);
                var first = steps[i].FirstVertex;
                for (var j = 0; j < added.Length; j++)
                    added[j] = first + indices[j];
            }
            batch.Command.IndexCount = List.IndexArray.Count - batch.Command.FirstIndex;
            List.CommandArray.Add(batch.Command);
        }
        List.PassArray.Add(
            new CameraPass
            {
                View = view,
                Target = pass.Camera?.Target,
                // Without a screen camera, the overlay pass has to clear the screen.
                Background =
                    pass.Camera is { } camera ? camera.Background
                    : HasScreenPass() ? null
                    : Color.Black,
                ClearsDepth = true,
                FirstCommand = firstCommand,
                CommandCount = List.CommandArray.Count - firstCommand,
                Camera = pass.Camera,
            }
        );
    }

    /// <summary>
    /// Returns the batch for a drawable. An earlier batch with the same state is reused if nothing drawn since overlaps the
    /// drawable. So a row of buttons takes two draw calls, one for the backgrounds and one for the labels.
    /// </summary>
    private ref Batch FindBatch(Drawable it, in DrawingStep step, Rect? clip, Edges fade, bool isFlat)
    {
        var material = it.Material ?? Material.Default;
        var min = new Vector2(it.BoundsMin.X, it.BoundsMin.Y);
        var max = new Vector2(it.BoundsMax.X, it.BoundsMax.Y);
        var texture = it.Texture;
        var oldest = Math.Max(0, batches.Count - (isFlat ? MaxBatchesBack : 1));
        for (var i = batches.Count - 1; i >= oldest; i--)
        {
            ref var batch = ref batches[i];
            if (batch.Command.Mask != step.Mask || batch.Command.MaskLevel != step.MaskLevel)
                break;
            if (
                ReferenceEquals(batch.Command.Material, material)
                && ReferenceEquals(batch.Command.Texture, texture)
                && batch.Command.Clip == clip
                && batch.Command.ClipFade == fade
                && batch.Command.Topology == it.Mesh.Topology
            )
            {
                (batch.Min, batch.Max) = (Vector2.Min(batch.Min, min), Vector2.Max(batch.Max, max));
                return ref batch;
            }
            if (step.Mask != MaskUse.Inside || material.Shader.ReadsBehind || batch.Command.Material.Shader.ReadsBehind)
                break;
            if (min.X < batch.Max.X && batch.Min.X < max.X && min.Y < batch.Max.Y && batch.Min.Y < max.Y)
                break;
        }
        ref var added = ref batches.Add(1)[0];
        added = new Batch
        {
            Min = min,
            Max = max,
            Last = -1,
            Command = new DrawCommand
            {
                Material = material,
                Texture = texture,
                Clip = clip,
                ClipFade = fade,
                Topology = it.Mesh.Topology,
                Mask = step.Mask,
                MaskLevel = step.MaskLevel,
            },
        };
        return ref added;
    }

    private bool HasScreenPass()
    {
        foreach (ref readonly var pass in List.Passes)
            if (pass.Target is null)
                return true;
        return false;
    }

    /// <summary>Returns a pass's view-projection matrix. The overlay maps world units to pixels from the bottom left.</summary>
    private static Matrix4x4 ViewOf(DrawingPass pass, Vector2 screen) =>
        pass.Camera is { } camera
            ? camera.View(camera.TargetSize.X / camera.TargetSize.Y)
            : Matrix4x4.CreateOrthographicOffCenterLeftHanded(0, screen.X, 0, screen.Y, -10000, 10000);

    /// <summary>The steps of one draw command, as a list linked by index.</summary>
    private struct Batch
    {
        public DrawCommand Command;
        public Vector2 Min;
        public Vector2 Max;
        public int First;
        public int Last;
    }

    /// <summary>A running hash of everything that affects how a frame looks.</summary>
    private struct Signature
    {
        public ulong Value = 14695981039346656037;

        public Signature() { }

        public void Add(int value) => Value = (Value ^ (uint)value) * 1099511628211;
    }
}
