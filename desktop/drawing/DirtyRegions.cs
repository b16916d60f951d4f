using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Finds the parts of the screen in which a frame differs from the one before, so that software rendering fills only those.
/// The screen is cut into tiles, and each tile gets a hash of everything that is drawn over it, in order.
/// </summary>
public sealed class DirtyRegions
{
    private const int TilePixels = 32;

    /// <summary>Each region repeats the draw calls that touch it, so two are joined if that adds no more pixels than this.</summary>
    private const int MaxWastedPixels = 12 * TilePixels * TilePixels;

    /// <summary>Lines and points reach this far beyond their vertices.</summary>
    private const int MarginPixels = 2;

    private readonly List<PixelBox> regions = [];
    private readonly List<PixelBox> commandBounds = [];
    private ulong[] tiles = [];
    private ulong[] previousTiles = [];
    private PixelBox screen;
    private int columns;
    private ulong frame;

    /// <summary>What must be drawn again. No two regions overlap.</summary>
    public ReadOnlySpan<PixelBox> Regions => CollectionsMarshal.AsSpan(regions);

    /// <summary>Whether a command of a screen pass draws anything inside <paramref name="region"/>.</summary>
    public bool Touches(int commandIndex, PixelBox region) => commandBounds[commandIndex].Overlaps(region);

    /// <summary>Compares the screen passes of a list with those of the last call, and fills <see cref="Regions"/>.</summary>
    /// <param name="isAllDirty">The screen no longer holds the last frame.</param>
    public void Update(DrawList list, PixelBox newScreen, bool isAllDirty)
    {
        if (newScreen != screen)
        {
            Resize(newScreen);
            isAllDirty = true;
        }

        frame++;
        (tiles, previousTiles) = (previousTiles, tiles);
        Array.Clear(tiles);
        CollectionsMarshal.SetCount(commandBounds, list.Commands.Length);
        foreach (ref readonly var pass in list.Passes)
        {
            if (pass.Target is not null)
                continue;
            AddToTiles(screen, (uint)HashCode.Combine(pass.View, pass.Background, pass.ClearsDepth));
            for (var i = pass.FirstCommand; i < pass.FirstCommand + pass.CommandCount; i++)
            {
                commandBounds[i] = AddCommand(list, list.Commands[i], pass.View);

                // Such a shader may sample anywhere, and outside a region it would find the finished last frame.
                isAllDirty |= list.Commands[i].Material.Shader.ReadsBehind;
            }
        }

        regions.Clear();
        if (isAllDirty)
            regions.Add(screen);
        else
            CollectChangedTiles();
    }

    private static ulong Mix(ulong hash, ulong value)
    {
        const ulong oddMultiplier = 0x9E3779B97F4A7C15;
        hash = (hash ^ value) * oddMultiplier;
        return hash ^ (hash >> 32);
    }

    private void Resize(PixelBox newScreen)
    {
        screen = newScreen;
        columns = (screen.Width + TilePixels - 1) / TilePixels;
        var rows = (screen.Height + TilePixels - 1) / TilePixels;
        tiles = new ulong[columns * rows];
        previousTiles = new ulong[columns * rows];
    }

    /// <summary>Adds each primitive to the tiles under it, and returns the box around them all.</summary>
    private PixelBox AddCommand(DrawList list, in DrawCommand command, in Matrix4x4 view)
    {
        var state = HashState(command);
        var clip = command.Clip is { } rect ? PixelBox.Of(rect).Intersect(screen) : screen;
        var verticesEach = command.Topology switch
        {
            Topology.Points => 1,
            Topology.Lines => 2,
            _ => 3,
        };
        var vertices = list.Vertices;
        var indices = list.Indices.Slice(command.FirstIndex, command.IndexCount);
        PixelBox bounds = default;
        for (var first = 0; first + verticesEach <= indices.Length; first += verticesEach)
        {
            var primitive = indices.Slice(first, verticesEach);
            var box = BoxAround(vertices, primitive, view).Intersect(clip);
            if (box.IsEmpty)
                continue;

            var hash = state;
            foreach (var index in primitive)
            foreach (var word in MemoryMarshal.Cast<Vertex, ulong>(vertices.Slice((int)index, 1)))
                hash = Mix(hash, word);
            AddToTiles(box, hash);
            bounds = bounds.Union(box);
        }
        return bounds;
    }

    private PixelBox BoxAround(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<uint> primitive, in Matrix4x4 view)
    {
        var min = Vector2.PositiveInfinity;
        var max = Vector2.NegativeInfinity;
        foreach (var index in primitive)
        {
            var projected = Vector4.Transform(vertices[(int)index].Position, view);
            var isBehindCamera = projected.W <= 0;
            if (isBehindCamera)
                return screen;
            var point = new Vector2(projected.X, projected.Y) / projected.W;
            min = Vector2.Min(min, point);
            max = Vector2.Max(max, point);
        }

        var halfSize = new Vector2(screen.Width, screen.Height) / 2;
        min = (min + Vector2.One) * halfSize - new Vector2(MarginPixels);
        max = (max + Vector2.One) * halfSize + new Vector2(MarginPixels);
        return new PixelBox((int)min.X, (int)min.Y, (int)max.X, (int)max.Y);
    }

    private ulong HashState(in DrawCommand command)
    {
        var material = command.Material;
        var hash = Mix(0, (uint)HashCode.Combine(command.Clip, command.ClipFade, command.Topology, command.Mask, command.MaskLevel));
        hash = Mix(hash, (uint)RuntimeHelpers.GetHashCode(material));
        hash = Mix(hash, (uint)material.Version);
        hash = Mix(hash, material.Shader.IsAnimated || material.Shader.ReadsBehind ? frame : 0);
        hash = MixTexture(hash, command.Texture);
        if (material.Textures.Count > 0)
            foreach (var texture in material.Textures.Values)
                hash = MixTexture(hash, texture);
        return hash;
    }

    private ulong MixTexture(ulong hash, Texture? texture)
    {
        var version = texture switch
        {
            // Drawing into a render texture does not change its version.
            RenderTexture => frame,
            null or { IsAppendOnly: true } => 0UL,
            _ => (ulong)texture.Version,
        };
        return Mix(Mix(hash, (uint)RuntimeHelpers.GetHashCode(texture)), version);
    }

    private void AddToTiles(PixelBox box, ulong hash)
    {
        for (var row = box.Bottom / TilePixels; row <= (box.Top - 1) / TilePixels; row++)
        for (var column = box.Left / TilePixels; column <= (box.Right - 1) / TilePixels; column++)
        {
            ref var tile = ref tiles[row * columns + column];
            tile = Mix(tile, hash);
        }
    }

    private void CollectChangedTiles()
    {
        for (var tile = 0; tile < tiles.Length; tile++)
        {
            if (tiles[tile] == previousTiles[tile])
                continue;

            var (row, firstColumn) = Math.DivRem(tile, columns);
            var endColumn = firstColumn + 1;
            for (; endColumn < columns && tiles[tile + 1] != previousTiles[tile + 1]; endColumn++)
                tile++;
            var run = new PixelBox(firstColumn * TilePixels, row * TilePixels, endColumn * TilePixels, (row + 1) * TilePixels);
            AddRegion(run.Intersect(screen));
        }
    }

    private void AddRegion(PixelBox box)
    {
        for (var i = 0; i < regions.Count; i++)
        {
            var union = box.Union(regions[i]);
            if (!box.Overlaps(regions[i]) && union.Area - box.Area - regions[i].Area > MaxWastedPixels)
                continue;

            regions.RemoveAt(i);
            AddRegion(union);
            return;
        }
        regions.Add(box);
    }
}
