/*
 * Checks the component that feeds the shader of a graphic: the values it writes into the vertices,
 * the material it sets, and the values it animates. xUnit creates the class anew for each test, so
 * the effect field starts fresh every time. Tests of timing put it on an object in a page and
 * advance the page with Step, whose argument is the length of the frame in seconds.
 */
using System.Numerics;

public class UmBongoTests
{
    private readonly UmBongo effect = new();

    [Fact]
    public void ParametersArePassedInTheVertices()
    {
        // Brightness travels in the X of the second UV set and colour in its Y.
        GraphicMesh
            .VerticesOf(new Image(), new UmBongo { brightness = 0.25f, colour = 0.5f })
            .ShouldAllBe(static vertex => vertex.Uv1 == new Vector2(0.25f, 0.5f));
        GraphicMesh
            .VerticesOf(new Image(), new UmBongo { shadertype = UmBongo.ShaderType.UIDefault })
            .ShouldAllBe(static vertex => vertex.Uv1 == Vector2.Zero && vertex.Uv0 == Vector2.Zero);
    }

    [Fact]
    public void EachQuadEncodesItsCornersInTheUVs()
    {
        var codes = GraphicMesh
            .VerticesOf(new TwoQuads(), new UmBongo { shadertype = UmBongo.ShaderType.Shape })
            .Select(static vertex => vertex.Uv0);
        // The code of a corner is made of ones and twos and starts again with each quad, so it
        // does not depend on where the quad is in the mesh.
        Vector2[] quad = [new(1, 1), new(1, 2), new(2, 2), new(2, 1)];
        codes.ShouldBe([.. quad, .. quad]);
    }

    [Fact]
    public void TheEffectSetsTheGraphicsShaderAndRestoresIt()
    {
        var image = new Image();
        using var page = new Page(new SceneObject { Components = [image, effect] });
        // No step is needed: the material is there as soon as the page holds the object, and it
        // follows each change of the type at once.
        image.Material!.Shader.Name.ShouldBe("Hidden/UmBongo");
        effect.shadertype = UmBongo.ShaderType.CardMaskGlint;
        image.Material!.Shader.Name.ShouldBe("Hidden/UICardMaskGlint");
        effect.shadertype = UmBongo.ShaderType.UIDefault;
        image.Material.ShouldBeNull();
        // Gives the graphic a material again, so that the destruction has something to take away.
        effect.shadertype = UmBongo.ShaderType.Glint;
        effect.DestroyNow();
        image.Material.ShouldBeNull();
    }

    [Fact]
    public void ACurtainCallsBackOnceOneFrameAfterItsEnd()
    {
        using var page = new Page(new SceneObject { Components = [new Image(), effect] });
        var calls = new List<float>();
        // The value runs from 1 to -1 in 0.4 seconds, so it is 0 after the first step of 0.2.
        // After the second it has reached -1, but the callback waits for the third.
        effect.DoTransition(0, 1, -1, 0.4f, () => calls.Add(effect.transitioncuttoff));
        effect.transitioncuttoff.ShouldBe(1);
        page.Step(0.2);
        effect.transitioncuttoff.ShouldBe(0, 0.001);
        page.Step(0.2);
        (effect.transitioncuttoff, calls.Count).ShouldBe((-1, 0));
        page.Step(0.2);
        calls.ShouldBe([-1]);

        // The callback throws, so the test fails if the transition that is cut short still reports
        // its end.
        effect.DoTransition(0, 0, 1, 1, () => throw new InvalidOperationException("the next call cuts this one short"));
        page.Step(0.5);
        effect.DoTransition(0.3f, 0.2f, 0.8f, 0.1f, null);
        effect.transitioncuttoff.ShouldBe(0.2f);
        // These two seconds outlast both transitions, so a leftover of the first would show in the
        // final value.
        for (var i = 0; i < 20; i++)
            page.Step(0.1);
        effect.transitioncuttoff.ShouldBe(0.8f);
    }

    [Fact]
    public void LightSwellsAndFades()
    {
        using var page = new Page(new SceneObject { Components = [new Image(), effect] });
        effect.PulseBrightness(2, 1);
        var seen = new List<float> { effect.brightness };
        for (var i = 0; i < 4; i++)
        {
            page.Step(0.25);
            seen.Add(effect.brightness);
        }
        // The peak of 2 comes at half time. A quarter of the way in, the value is 2 * (1 - cos
        // 45°), about 0.59, and not the 1 of a straight line.
        seen.Select(static it => MathF.Round(it, 2)).ShouldBe([0, 0.59f, 2, 0.59f, 0]);
    }

    [Fact]
    public void GlintsWaitUntilTheirGraphicIsSeen()
    {
        var hidden = new SceneObject("Hidden") { IsActive = false, Components = [new Image(), effect] };
        var glints = new UIGlint
        {
            m_shaders = [effect],
            m_mindelay = 0.1f,
            m_maxdelay = 0.1f,
        };
        using var page = new Page(hidden, new SceneObject("Glints") { Components = [glints] });
        // This is ten times the delay, yet no glint may start while the object of the effect is
        // inactive.
        for (var i = 0; i < 10; i++)
            page.Step(0.1);
        effect.shadertype.ShouldBe(UmBongo.ShaderType.UIDefault);

        hidden.IsActive = true;
        page.Step();
        page.Step();
        effect.shadertype.ShouldBe(UmBongo.ShaderType.Glint);
        effect.glintpos.ShouldBeGreaterThan(-4);
        // The 300 frames add up to only 0.03 seconds, less than the delay of 0.1, so the next
        // glint is not yet due when the type is checked.
        for (var i = 0; i < 300; i++)
            page.Step(0.0001);
        effect.shadertype.ShouldBe(UmBongo.ShaderType.UIDefault);
    }

    [Fact]
    public void ChangingLightAllocatesNothing()
    {
        var effects = Enumerable
            .Range(0, 20)
            .Select(static _ => new UmBongo { shadertype = UmBongo.ShaderType.CardMaskOverBright })
            .ToArray();
        using var page = new Page([.. effects.Select(static effect => new SceneObject { Components = [new Image(), effect] })]);
        // A first run lets lists grow and code compile, so that the measurement sees only what
        // each frame costs.
        Flicker(100);
        // The measured run changes the brightness 100 * 20 = 2000 times, so even one allocation
        // per change would break the limit.
        Allocations
            .Measure(() =>
            {
                Flicker(100);
            })
            .ShouldBeLessThan(1000);

        void Flicker(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                foreach (var effect in effects)
                    effect.brightness = i * 0.01f;
                page.Step();
            }
        }
    }

    /// <summary>
    /// An image gives a single quad, which could not show that the corner codes start again with
    /// the next one.
    /// </summary>
    private sealed class TwoQuads : Graphic
    {
        protected override void Build(Mesh mesh) => mesh.AddQuads(2);
    }
}
