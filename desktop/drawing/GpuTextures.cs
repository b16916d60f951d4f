using System.Buffers;
using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Desktop;

/// <summary>The GPU copies of textures. Each is uploaded when first drawn and freed after its texture has been garbage collected.</summary>
internal sealed unsafe class GpuTextures
{
    /// <summary>
    /// The mipmap bias, in hundredths of a level. Without it, an image at a third of its size looks blurred beside
    /// text.
    /// </summary>
    private const int SharperMipmaps = -50;

    private readonly ConditionalWeakTable<Texture, GpuTexture> textures = [];
    private readonly ConcurrentQueue<GpuTexture> forgotten = new();
    private readonly SpareTextures spares = new();
    private readonly uint white;
    private readonly uint[] bound = new uint[16];

    public GpuTextures()
    {
        var pixel = uint.MaxValue;
        white = Rlgl.LoadTexture(&pixel, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
    }

    /// <summary>Whether textures that are created from now on blend two mipmaps, which doubles the texels read for each pixel.</summary>
    public bool BlendsMipmaps { get; set; } = true;

    /// <summary>How many textures on the GPU the garbage collector has not found to be unused.</summary>
    public int Count => textures.Count();

    public void Bind(Texture? texture, int slot) => Bind(texture is null ? white : Find(texture).Id, slot);

    public void Bind(uint id, int slot)
    {
        if (bound[slot] == id)
            return;
        bound[slot] = id;
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(id);
        // An upload binds to the active slot. That must be the one which is bound last, or it replaces a material's texture.
        if (slot != GpuProgram.PictureSlot)
            Rlgl.ActiveTextureSlot(GpuProgram.PictureSlot);
    }

    /// <summary>
    /// Clears the cached bindings, because Raylib rebinds the active slot when it creates or changes a texture.
    /// </summary>
    public void ForgetBindings() => Array.Clear(bound);

    public GpuTexture Find(Texture texture)
    {
        if (!textures.TryGetValue(texture, out var found))
        {
            found = Create(texture);
            textures.Add(texture, found);
            ForgetBindings();
        }
        if (texture is PixelTexture pixels && pixels.Version != found.Version)
        {
            var (firstRow, rowCount) = pixels.TakeChangedRows();
            Upload(pixels, firstRow, rowCount, found);
            ForgetBindings();
        }
        if (texture is ByteTexture bytes && bytes.Version != found.Version)
        {
            Upload(bytes, found);
            ForgetBindings();
        }
        return found;
    }

    /// <summary>Provides the GPU texture for a copy that will overwrite all of it, if possible without allocating one.</summary>
    public void PrepareForCopy(PixelTexture texture)
    {
        if (texture.HasPixels || textures.TryGetValue(texture, out _))
            return;
        if (spares.TryTake(TextureLayout.Of(texture), out var id))
            textures.Add(texture, new GpuTexture(forgotten, texture) { Id = id });
        Find(texture).IsCopy = true;
    }

    /// <summary>The frame buffer that draws into a texture.</summary>
    public uint FrameOf(Texture texture)
    {
        var found = Find(texture);
        if (!found.HasFrame)
        {
            found.MakeFrame();
            ForgetBindings();
        }
        return found.Frame;
    }

    /// <summary>Regenerates a texture's mipmaps after the GPU has drawn into it.</summary>
    public void MakeSmallerVersions(Texture texture)
    {
        if (!texture.HasMipmaps)
            return;
        int count;
        Rlgl.GenTextureMipmaps(Find(texture).Id, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, &count);
        ForgetBindings();
    }

    /// <summary>Returns a texture's GPU memory in bytes, including mipmaps, as the driver reports it.</summary>
    public long MemoryOf(Texture texture)
    {
        Rlgl.EnableTexture(Find(texture).Id);
        var bits = 0L;
        var level = 0;
        for (; Ask(GL.TextureWidth) is var width and > 0; level++)
            bits += (long)width * Ask(GL.TextureHeight) * (Ask(GL.RedBits) + Ask(GL.GreenBits) + Ask(GL.BlueBits) + Ask(GL.AlphaBits));
        ForgetBindings();
        return bits / 8;

        int Ask(int name)
        {
            GL.GetTextureParameter(GL.Texture2D, level, name, out var value);
            return value;
        }
    }

    /// <summary>Frees what the garbage collector has found to be unused. Call it once in each frame.</summary>
    public void FreeForgotten()
    {
        while (forgotten.TryDequeue(out var texture))
        {
            if (texture is { IsCopy: true, HasFrame: false })
                spares.Add(texture.Layout, texture.Id);
            else
                texture.Unload();
        }
        spares.FreeIfIdle();
    }

    public void Unload()
    {
        foreach (var (_, texture) in textures)
            texture.Unload();
        textures.Clear();
        FreeForgotten();
        spares.Unload();
        Rlgl.UnloadTexture(white);
    }

    /// <summary>
    /// Returns the number of mipmap levels. Each takes half a millisecond under software rendering, so textures that
    /// are drawn at run time stop at 1/32 of their size.
    /// </summary>
    private static int CountOfMipmaps(Texture texture)
    {
        var all = BitOperations.Log2((uint)Math.Max(texture.Width, texture.Height));
        return texture is PixelTexture { HasPixels: true } ? all : Math.Min(all, 5);
    }

    private GpuTexture Create(Texture texture)
    {
        uint id;
        GL.GenerateTextures(1, &id);
        Rlgl.EnableTexture(id);
        // Set the mipmap count first, or some drivers reallocate the whole texture.
        GL.TextureParameter(GL.Texture2D, GL.LastMipmap, texture.HasMipmaps ? CountOfMipmaps(texture) : 0);
        SetLevel(texture, level: 0, texture.Width, texture.Height, pixels: null);
        var created = new GpuTexture(forgotten, texture) { Id = id };
        if (texture is PixelTexture pixels)
        {
            pixels.TakeChangedRows();
            Upload(pixels, 0, pixels.Height, created);
        }

        var (smaller, larger) = (texture.IsPixelated, texture.HasMipmaps) switch
        {
            (true, _) => (Rlgl.TEXTURE_FILTER_NEAREST, Rlgl.TEXTURE_FILTER_NEAREST),
            (false, true) when !BlendsMipmaps => (Rlgl.TEXTURE_FILTER_LINEAR_MIP_NEAREST, Rlgl.TEXTURE_FILTER_LINEAR),
            (false, true) => (Rlgl.TEXTURE_FILTER_MIP_LINEAR, Rlgl.TEXTURE_FILTER_LINEAR),
            _ => (Rlgl.TEXTURE_FILTER_LINEAR, Rlgl.TEXTURE_FILTER_LINEAR),
        };
        var wrap = texture.Repeats ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
        Rlgl.TextureParameters(created.Id, Rlgl.TEXTURE_MIN_FILTER, smaller);
        Rlgl.TextureParameters(created.Id, Rlgl.TEXTURE_MAG_FILTER, larger);
        if (texture.HasMipmaps)
            Rlgl.TextureParameters(created.Id, Rlgl.TEXTURE_MIPMAP_BIAS_RATIO, SharperMipmaps);
        Rlgl.TextureParameters(created.Id, Rlgl.TEXTURE_WRAP_S, wrap);
        Rlgl.TextureParameters(created.Id, Rlgl.TEXTURE_WRAP_T, wrap);
        return created;
    }

    private static void Upload(PixelTexture texture, int firstRow, int rowCount, GpuTexture into)
    {
        into.Version = texture.Version;
        if (rowCount == 0 || !texture.HasPixels)
            return;
        fixed (Color32* first = texture.Pixels[(firstRow * texture.Width)..])
            Rlgl.UpdateTexture(into.Id, 0, firstRow, texture.Width, rowCount, PixelFormat.UncompressedR8G8B8A8, first);
        if (texture.HasMipmaps)
            UploadMipmaps(texture, into);
        if (!texture.KeepsPixels)
            texture.ReleasePixels();
    }

    private static void Upload(ByteTexture texture, GpuTexture into)
    {
        into.Version = texture.Version;
        var (stored, format) = texture.Channels == 1 ? (GL.Red8, GL.Red) : (GL.RedGreen8, GL.RedGreen);
        Rlgl.EnableTexture(into.Id);
        GL.PixelStore(GL.UnpackAlignment, 1);
        fixed (byte* first = texture.Bytes)
            GL.TextureImage(GL.Texture2D, 0, stored, texture.Width, texture.Height, 0, format, GL.UnsignedByte, first);
    }

    private static void UploadMipmaps(PixelTexture texture, GpuTexture into)
    {
        var width = texture.Width;
        var height = texture.Height;
        var reduced = ArrayPool<Color32>.Shared.Rent(Mipmaps.Half(width) * Mipmaps.Half(height));
        Rlgl.EnableTexture(into.Id);
        for (var level = 1; level <= CountOfMipmaps(texture); level++)
        {
            Mipmaps.Reduce(level == 1 ? texture.Pixels : reduced, width, height, reduced);
            width = Mipmaps.Half(width);
            height = Mipmaps.Half(height);
            fixed (Color32* first = reduced)
                SetLevel(texture, level, width, height, first);
        }
        ArrayPool<Color32>.Shared.Return(reduced);
    }

    /// <summary>Allocates one level of the bound texture, and fills it unless <paramref name="pixels"/> is null.</summary>
    private static void SetLevel(Texture texture, int level, int width, int height, Color32* pixels) =>
        GL.TextureImage(GL.Texture2D, level, texture.IsOpaque ? GL.Rgb8 : GL.Rgba8, width, height, 0, GL.Rgba, GL.UnsignedByte, pixels);
}
