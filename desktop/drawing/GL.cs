using System.Reflection;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// The OpenGL calls that Raylib does not wrap: the stencil, 32-bit indices and frame buffer copies. All are in OpenGL
/// 1.1, which every system's library exports by name.
/// </summary>
internal static unsafe partial class GL
{
    private const string Library = "OpenGL";

    public const int Points = 0;
    public const int Lines = 1;
    public const int Triangles = 4;
    public const int UnsignedByte = 0x1401;
    public const int UnsignedInt = 0x1405;
    public const int UnsignedInt24And8 = 0x84FA;
    public const int Zero = 0;
    public const int One = 1;
    public const int OneMinusSourceAlpha = 0x0303;
    public const int TargetColor = 0x0306;
    public const int Equal = 0x0202;
    public const int LessOrEqual = 0x0203;
    public const int Keep = 0x1E00;
    public const int Increase = 0x1E02;
    public const int Decrease = 0x1E03;
    public const int StencilTest = 0x0B90;
    public const int DepthTest = 0x0B71;
    public const int BlendTest = 0x0BE2;
    public const int ScissorTest = 0x0C11;
    public const int CullFace = 0x0B44;
    public const int ProgramPointSize = 0x8642;
    public const int DepthBuffer = 0x0100;
    public const int StencilBuffer = 0x0400;
    public const int ColorBuffer = 0x4000;
    public const int Texture2D = 0x0DE1;
    public const int Rgba = 0x1908;
    public const int Rgb8 = 0x8051;
    public const int Rgba8 = 0x8058;
    public const int LastMipmap = 0x813D;
    public const int DepthAndStencil = 0x84F9;
    public const int Depth24Stencil8 = 0x88F0;
    public const int TextureWidth = 0x1000;
    public const int TextureHeight = 0x1001;
    public const int RedBits = 0x805C;
    public const int GreenBits = 0x805D;
    public const int BlueBits = 0x805E;
    public const int AlphaBits = 0x805F;
    public const int PackAlignment = 0x0D05;
    public const int UnpackAlignment = 0x0CF5;
    public const int Red = 0x1903;
    public const int Red8 = 0x8229;
    public const int RedGreen = 0x8227;
    public const int RedGreen8 = 0x822B;

    static GL() => NativeLibrary.SetDllImportResolver(typeof(GL).Assembly, Find);

    [LibraryImport(Library, EntryPoint = "glEnable")]
    public static partial void Enable(int what);

    [LibraryImport(Library, EntryPoint = "glDisable")]
    public static partial void Disable(int what);

    [LibraryImport(Library, EntryPoint = "glBlendFunc")]
    public static partial void BlendFunction(int source, int target);

    [LibraryImport(Library, EntryPoint = "glDepthFunc")]
    public static partial void DepthFunction(int comparison);

    [LibraryImport(Library, EntryPoint = "glDepthMask")]
    public static partial void DepthMask(byte writes);

    [LibraryImport(Library, EntryPoint = "glStencilFunc")]
    public static partial void StencilFunction(int comparison, int reference, uint mask);

    [LibraryImport(Library, EntryPoint = "glStencilOp")]
    public static partial void StencilOperation(int stencilFails, int depthFails, int passes);

    [LibraryImport(Library, EntryPoint = "glColorMask")]
    public static partial void ColorMask(byte red, byte green, byte blue, byte alpha);

    [LibraryImport(Library, EntryPoint = "glClearColor")]
    public static partial void ClearColor(float red, float green, float blue, float alpha);

    [LibraryImport(Library, EntryPoint = "glClear")]
    public static partial void Clear(int buffers);

    [LibraryImport(Library, EntryPoint = "glDrawElements")]
    public static partial void DrawElements(int topology, int count, int indexType, nint offset);

    [LibraryImport(Library, EntryPoint = "glGenTextures")]
    public static partial void GenerateTextures(int count, uint* ids);

    [LibraryImport(Library, EntryPoint = "glTexParameteri")]
    public static partial void TextureParameter(int target, int name, int value);

    [LibraryImport(Library, EntryPoint = "glGetTexLevelParameteriv")]
    public static partial void GetTextureParameter(int target, int level, int name, out int value);

    [LibraryImport(Library, EntryPoint = "glTexImage2D")]
    public static partial void TextureImage(
        int target,
        int level,
        int storedFormat,
        int width,
        int height,
        int border,
        int format,
        int type,
        void* pixels
    );

    [LibraryImport(Library, EntryPoint = "glCopyTexSubImage2D")]
    public static partial void CopyIntoTexture(int target, int level, int x, int y, int fromX, int fromY, int width, int height);

    [LibraryImport(Library, EntryPoint = "glPixelStorei")]
    public static partial void PixelStore(int what, int value);

    [LibraryImport(Library, EntryPoint = "glReadPixels")]
    public static partial void ReadPixels(int x, int y, int width, int height, int format, int type, void* pixels);

    /// <summary>The name of the driver's renderer.</summary>
    public static string RendererName
    {
        get
        {
            const int renderer = 0x1F01;
            return Marshal.PtrToStringUTF8(GetString(renderer)) ?? "";
        }
    }

    /// <summary>The OpenGL version and the driver's own.</summary>
    public static string DriverVersion
    {
        get
        {
            const int version = 0x1F02;
            return Marshal.PtrToStringUTF8(GetString(version)) ?? "";
        }
    }

    /// <summary>The graphics card's memory in mebibytes, or 0 if the driver lacks the extension that reports it.</summary>
    public static int VideoMemoryMebibytes
    {
        get
        {
            const int dedicatedKibibytes = 0x9047;
            var kibibytes = 0;
            GetInteger(dedicatedKibibytes, &kibibytes);
            _ = GetError(); // without the extension, the query leaves an error behind
            return kibibytes / 1024;
        }
    }

    [LibraryImport(Library, EntryPoint = "glGetIntegerv")]
    private static partial void GetInteger(int name, int* value);

    [LibraryImport(Library, EntryPoint = "glGetError")]
    private static partial int GetError();

    [LibraryImport(Library, EntryPoint = "glGetString")]
    private static partial nint GetString(int name);

    private static nint Find(string name, Assembly assembly, DllImportSearchPath? path)
    {
        if (name != Library)
            return 0; // lets .NET search as usual
        var file =
            OperatingSystem.IsWindows() ? "opengl32.dll"
            : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
            : "libGL.so.1";
        return NativeLibrary.Load(file);
    }
}
