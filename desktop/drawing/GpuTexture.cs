using System.Collections.Concurrent;
using Raylib_cs;

namespace Desktop;

/// <summary>One texture on the GPU, with what is needed to draw into it once someone does.</summary>
internal sealed unsafe class GpuTexture(ConcurrentQueue<GpuTexture> forgotten, Texture texture)
{
    private readonly int width = texture.Width;
    private readonly int height = texture.Height;

    public uint Id;
    public int Version;

    /// <summary>The frame buffer that draws into this texture, 0 until someone does.</summary>
    public uint Frame { get; private set; }

    public bool HasFrame => Frame != 0;

    /// <summary>It has depth and a stencil, as the window has.</summary>
    public void MakeFrame()
    {
        var depthAndStencil = Rlgl.LoadTexture(null, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.EnableTexture(depthAndStencil);
        GL.TextureImage(GL.Texture2D, 0, GL.Depth24Stencil8, width, height, 0, GL.DepthAndStencil, GL.UnsignedInt24And8, null);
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
