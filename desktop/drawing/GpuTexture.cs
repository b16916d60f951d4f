using System.Collections.Concurrent;
using Raylib_cs;

namespace Desktop;

/// <summary>A texture on the GPU, and its frame buffer if it is used as a render target.</summary>
internal sealed unsafe class GpuTexture(ConcurrentQueue<GpuTexture> forgotten, Texture texture)
{
    public uint Id;
    public int Version;

    public TextureLayout Layout { get; } = TextureLayout.Of(texture);

    /// <summary>Whether it was created to take a copy of a render texture, so that it can take another when it is forgotten.</summary>
    public bool IsCopy { get; set; }

    /// <summary>The frame buffer that draws into this texture, or 0 before <see cref="MakeFrame"/>.</summary>
    public uint Frame { get; private set; }

    public bool HasFrame => Frame != 0;

    /// <summary>Creates the frame buffer, with depth and stencil attachments like the window's.</summary>
    public void MakeFrame()
    {
        var depthAndStencil = Rlgl.LoadTexture(null, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.EnableTexture(depthAndStencil);
        GL.TextureImage(
            GL.Texture2D,
            0,
            GL.Depth24Stencil8,
            Layout.Width,
            Layout.Height,
            0,
            GL.DepthAndStencil,
            GL.UnsignedInt24And8,
            null
        );
        Rlgl.DisableTexture();
        Frame = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(Frame, Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.FramebufferAttach(Frame, depthAndStencil, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.FramebufferAttach(Frame, depthAndStencil, FramebufferAttachType.Stencil, FramebufferAttachTextureType.Texture2D, 0);
    }

    // Finalisers run on a thread of their own, where the GPU cannot be reached.
    ~GpuTexture() => forgotten.Enqueue(this);

    public void Unload()
    {
        GC.SuppressFinalize(this);
        if (Id == 0)
            return;
        if (HasFrame)
            Rlgl.UnloadFramebuffer(Frame); // with its depth and stencil
        Rlgl.UnloadTexture(Id);
        Id = Frame = 0;
    }
}
