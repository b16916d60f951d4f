using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// The vertices and indices of a frame on the GPU. Three sets take turns, so that writing the next frame does not wait
/// until the GPU has drawn the last one.
/// </summary>
internal sealed unsafe class GpuGeometry
{
    private readonly Buffers[] sets = [new(), new(), new()];
    private int current;

    /// <summary>Puts a draw list onto the GPU and makes it the one that is drawn.</summary>
    public void Upload(DrawList list)
    {
        current = (current + 1) % sets.Length;
        sets[current].Upload(list.Vertices, list.Indices);
    }

    public void Use() => Rlgl.EnableVertexArray(sets[current].Array);

    public void Unload()
    {
        foreach (var set in sets)
            set.Unload();
    }

    private sealed class Buffers
    {
        public uint Array;
        private uint vertices;
        private uint indices;
        private int vertexRoom;
        private int indexRoom;

        public void Upload(ReadOnlySpan<Vertex> newVertices, ReadOnlySpan<uint> newIndices)
        {
            if (newVertices.Length > vertexRoom || newIndices.Length > indexRoom)
                Grow(newVertices.Length, newIndices.Length);
            Rlgl.EnableVertexArray(Array);
            fixed (Vertex* first = newVertices)
                Rlgl.UpdateVertexBuffer(vertices, first, newVertices.Length * sizeof(Vertex), 0);
            fixed (uint* first = newIndices)
                Rlgl.UpdateVertexBufferElements(indices, first, newIndices.Length * sizeof(uint), 0);
        }

        public void Unload()
        {
            if (Array == 0)
                return;
            Rlgl.UnloadVertexArray(Array);
            Rlgl.UnloadVertexBuffer(vertices);
            Rlgl.UnloadVertexBuffer(indices);
            Array = 0;
        }

        private void Grow(int vertexCount, int indexCount)
        {
            Unload();
            vertexRoom = Math.Max(4096, vertexCount * 3 / 2);
            indexRoom = Math.Max(8192, indexCount * 3 / 2);
            Array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(Array);
            vertices = Rlgl.LoadVertexBuffer(null, vertexRoom * sizeof(Vertex), true);
            indices = Rlgl.LoadVertexBufferElement(null, indexRoom * sizeof(uint), true);
            Vertex v = default;
            Attribute(0, 3, Rlgl.FLOAT, false, ref v.Position);
            Attribute(1, 4, Rlgl.UNSIGNED_BYTE, true, ref v.Color);
            Attribute(2, 2, Rlgl.FLOAT, false, ref v.Uv0);
            Attribute(3, 2, Rlgl.FLOAT, false, ref v.Uv1);

            void Attribute<T>(uint location, int count, int type, bool isNormalised, ref T field)
            {
                var offset = (int)Unsafe.ByteOffset(ref Unsafe.As<Vertex, byte>(ref v), ref Unsafe.As<T, byte>(ref field));
                Rlgl.SetVertexAttribute(location, count, type, isNormalised, sizeof(Vertex), offset);
                Rlgl.EnableVertexAttribute(location);
            }
        }
    }
}
