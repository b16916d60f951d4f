namespace Gallery;

/// <summary>
/// A card drawn once off the screen, copied with its smaller versions and shown at several sizes, flat and turned in
/// depth; lines, points and a mesh that hide each other; a lens that bends what was drawn before it.
/// </summary>
internal sealed class Cameras : Page
{
    private const int FaceWidth = 512;
    private const int FaceHeight = 716;
    private const int OffScreen = 1 << 1;
    private const int Screen = 1 << 0;

    private readonly Shader lens = new(
        "Gallery/Lens",
        """
        vec4 shade()
        {
            vec2 from = uv0 * 2.0 - 1.0;
            float distance = length(from);
            if (distance > 1.0) return vec4(0.0);
            vec2 place = gl_FragCoord.xy - from * 60.0 * (1.0 - distance * distance);
            vec3 seen = texture(behind, place / targetSize).rgb;
            float rim = smoothstep(0.93, 0.97, distance);
            return vec4(mix(seen * 1.15, vec3(0.94, 0.78, 0.41), rim), 1.0) * (1.0 - smoothstep(0.985, 1.0, distance));
        }
        """
    )
    {
        ReadsBehind = true,
    };

    public override SceneObject Build() =>
        new("Lens") { Rect = At(0, 1, 130, 130, 80, -90), Components = [new RawImage { Material = new Material(lens) }] };

    public override SceneObject Open()
    {
        var face = new PixelTexture(FaceWidth, FaceHeight) { HasMipmaps = true };
        var rig = FaceRig(face);
        var depth = new Camera
        {
            Layers = Screen,
            Background = Palette.Panel,
            FieldOfView = 40,
            MatchesPixels = true,
        };
        return new("Cameras")
        {
            Children =
            [
                rig,
                new("Camera") { Components = [depth] },
                new("Cards")
                {
                    Components =
                    [
                        new Canvas
                        {
                            Mode = CanvasMode.Camera,
                            Camera = depth,
                            ReferenceSize = Size,
                        },
                    ],
                    Children =
                    [
                        Card(face, 358, 40, 40),
                        Card(face, 200, 310, 40),
                        Card(face, 120, 310, 260),
                        Card(face, 70, 410, 260),
                        .. Enumerable.Range(0, 6).Select(i => Card(face, 240, 30 + i * 205, 440, turn: i * 36)),
                    ],
                },
                Map(),
                new("Page") { Components = [new Canvas { ReferenceSize = Size }], Children = [Build()] },
            ],
        };
    }

    /// <summary>Draws in its first frame and then switches itself off.</summary>
    private static SceneObject FaceRig(PixelTexture face)
    {
        var sprites = World.Current.Get<UISprites>();
        var art = Art(3004);
        var target = new RenderTexture(FaceWidth, FaceHeight);
        var camera = new Camera
        {
            Target = target,
            Layers = OffScreen,
            MatchesPixels = true,
            IsOrthographic = true,
        };
        var rig = new SceneObject("Rig")
        {
            Children =
            [
                new("Camera") { Components = [camera] },
                new("Face")
                {
                    Layer = 1,
                    Components =
                    [
                        new Canvas
                        {
                            Mode = CanvasMode.Camera,
                            Camera = camera,
                            ReferenceSize = new Vector2(FaceWidth, FaceHeight) / 2,
                        },
                    ],
                    Children =
                    [
                        new("Shape")
                        {
                            Layer = 1,
                            Components = [new Image(sprites["back-mountain"]), new ShapeMask { ShowsGraphic = false }],
                            Children = [new("Art") { Layer = 1, Components = [new RawImage(art)] }],
                        },
                        new("Edge") { Layer = 1, Components = [new Image(sprites["edge-mountain"])] },
                        new("Trim") { Layer = 1, Components = [new Image(sprites["trim-attack-rare"])] },
                        new("Name")
                        {
                            Layer = 1,
                            Rect = At(0, 1, 190, 26, 45, -9),
                            Components =
                            [
                                new Label("Kilnmaw")
                                {
                                    Size = 18.5f,
                                    Font = World.Current.Get<Lettering>().Names,
                                    Color = Palette.Cream,
                                    Alignment = TextAlignment.MiddleLeft,
                                },
                            ],
                        },
                    ],
                },
            ],
        };
        camera.Drawn += renderer =>
        {
            renderer.Copy(target, face);
            rig.IsActive = false;
        };
        return rig;
    }

    private static SceneObject Card(Texture face, float height, float x, float y, float turn = 0)
    {
        var rect = At(0, 1, height * FaceWidth / FaceHeight, height, x, -y);
        rect.Pivot = new Vector2(0.5f);
        rect.AnchoredPosition += new Vector2(rect.Width, -rect.Height) / 2;
        rect.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180);
        return new($"Card {turn}")
        {
            Rect = rect,
            Components = [new RawImage(turn is > 90 and < 270 ? World.Current.Get<UISprites>()["back-mountain"].Texture : face)],
        };
    }

    /// <summary>Patches in space, joined by lines, seen by a camera of their own over a part of the picture.</summary>
    private static SceneObject Map()
    {
        var random = World.Current.Random;
        var solid = new Material(Shader.Default) { UsesDepth = true };
        var patches = new MeshView { Material = solid };
        var lines = new MeshView { Material = solid, Shape = { Topology = Topology.Lines } };
        var points = new MeshView { Material = solid, Shape = { Topology = Topology.Points } };
        for (var i = 0; i < 12; i++)
        {
            var place = new Vector3(MathF.Cos(i * 0.52f) * 130, i * 16 - 90, MathF.Sin(i * 0.52f) * 130);
            var color = (Color32)Color.FromHsv(i / 12f, 0.6f, 0.9f);
            patches.Shape.AddQuad(Corner(-1, -1), Corner(-1, 1), Corner(1, 1), Corner(1, -1));
            lines.Shape.AddLine(
                lines.Shape.Add(new Vertex(Vector3.Zero, Palette.Hairline, default)),
                lines.Shape.Add(new Vertex(place, color, default))
            );
            for (var j = 0; j < 20; j++)
                points.Shape.AddPoint(
                    new Vertex(
                        place + new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 90,
                        color,
                        default
                    )
                );

            Vertex Corner(float x, float y) => new(place + new Vector3(x * 24, y * 16, 0), color, default);
        }
        return new("Map")
        {
            Placement = { LocalPosition = new Vector3(960, 500, 0) },
            Children =
            [
                new("Patches") { Components = [patches] },
                new("Lines") { Components = [lines] },
                new("Points") { Components = [points] },
            ],
        };
    }
}
