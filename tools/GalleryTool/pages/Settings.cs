/*
 * Shows two volume sliders, a switch and two buttons that play music, and scripts a visit that
 * moves the sliders and looks at them again after a restart. Build makes the volume controls and
 * the closing button before the tree, because the same objects go both into the visible controls
 * and into Loudness. When Loudness starts, it copies the mixer's levels into the controls and then
 * passes their changes on to the mixer. A click on Done saves the levels, so Visit clicks it
 * before it restarts.
 */
namespace Gallery;

/// <summary>Loudness of effects and music. It holds after a restart, and the two pieces of music fade into each other.</summary>
internal sealed class Settings : Page
{
    public override SceneObject Build()
    {
        var effects = new UIVolumeControl();
        var music = new UIVolumeControl();
        var close = new Button();
        return new("Settings")
        {
            Components =
            [
                new Image(UISprites["table"]),
                new ExtraRoot(AudioManager.WithAllSounds()),
                new Loudness(effects, music) { Close = close },
            ],
            Children =
            [
                Kit.Panel(
                    "Settings",
                    Center(620, 420),
                    Volume("Effects", "sound-on", -96, effects),
                    Volume("Music", "music", -156, music),
                    Kit.Text("Who may see you", At(0, 1, 220, 44, 40, -220), alignment: TextAlignment.MiddleLeft),
                    Kit.Switch("Friends", "Everybody", At(0, 1, 300, 44, 280, -220), new UIToggleSwitch { State = false }),
                    Kit.Button(
                        "Menu",
                        At(0, 0, 170, 56, 40, 40),
                        new Button { OnClick = () => AudioManager.Instance.PlayMusic("MenuMusic", 1, 1) },
                        size: 22
                    ),
                    Kit.Button(
                        "Match",
                        At(0, 0, 170, 56, 225, 40),
                        new Button { OnClick = () => AudioManager.Instance.PlayMusic("InGameMusic", 1, 1) },
                        size: 22
                    ),
                    Kit.Button("Done", At(1, 0, 170, 56, -40, 40), close, "button-gold", 22)
                ),
            ],
        };
    }

    public override void Visit(Visitor visitor)
    {
        visitor.TakePicture();
        Pull("Effects", -140);
        Pull("Music", -60);
        visitor.Click("Friends");
        visitor.Click("Done");
        visitor.TakePicture("changed");
        visitor.Restart();
        visitor.TakePicture("after a restart");

        // The path starts with the name that Volume gives its slider, so a slider renamed there
        // must be renamed here too.
        void Pull(string name, float way)
        {
            visitor.Press($"{name}/Run/Knob");
            visitor.Move($"{name}/Run/Knob", way);
            visitor.Release();
        }
    }

    /// <summary>
    /// The icon and caption hang to the left of the track: with the slider at x 200, the icon's
    /// offset of -160 puts it at 40, in line with the text of the row below.
    /// </summary>
    private static SceneObject Volume(string name, string icon, float y, UIVolumeControl control)
    {
        var slider = Kit.Slider(name, At(0, 1, 300, 36, 200, y), new Slider());
        slider.Add(Kit.Title("", At(1, 0.5f, 60, 36, 74), 22, Palette.Number));
        slider.Add(Kit.Icon(icon, At(0, 0.5f, 32, 32, -160)));
        slider.Add(Kit.Text(name, At(0, 0.5f, 100, 36, -116), alignment: TextAlignment.MiddleLeft));
        slider.Add(control);
        return slider;
    }

    /// <summary>Connects the linear volume sliders to the mixer, which uses decibels.</summary>
    private sealed class Loudness(UIVolumeControl effects, UIVolumeControl music) : Component
    {
        public required Button Close { get; init; }

        protected override void OnStarted()
        {
            var volumes = World.Find<VolumeManager>()!;
            foreach (var (control, tag) in new[] { (effects, AudioManager.SFXVolume), (music, AudioManager.MusicVolume) })
            {
                control.Initialize();
                // Turns decibels into a linear level: 0 dB gives 1 and -20 dB gives 0.1. Without a
                // stored volume the control keeps its own value.
                if (volumes.TryGetVolume(tag, out var decibels))
                    control.Value = MathF.Pow(10, decibels / 20);
                // Subscribed after the stored level is set, so loading does not write back through
                // this handler. A level of 0.5 becomes about -6 dB; zero has no finite logarithm
                // and becomes -144.
                control.OnLevelChanged += level => volumes.SetVolume(tag, level > 0 ? 20 * MathF.Log10(level) : -144);
            }
            Close.Clicked += volumes.Save;
        }
    }
}
