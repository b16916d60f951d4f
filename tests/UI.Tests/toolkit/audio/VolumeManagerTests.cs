public class VolumeManagerTests
{
    [Fact]
    public void VolumesSurviveARestart()
    {
        using var folder = new TempFolder();
        using (var world = new World())
        {
            var volumes = Start(world, folder);
            volumes.SetVolume("MusicVolume", -12);
            volumes.SetVolume("MusicVolume", -12.005f); // nobody hears that
            volumes.Save();
            volumes.TryGetVolume("Unknown", out _).ShouldBeFalse();
        }
        using (var world = new World())
        {
            Start(world, folder).TryGetVolume("MusicVolume", out var decibels).ShouldBeTrue();
            decibels.ShouldBe(-12);
        }
    }

    private static VolumeManager Start(World world, TempFolder folder)
    {
        world.Application.PersistentFolder = folder.FullName;
        var volumes = new VolumeManager();
        world.Add(new SceneObject { Components = [new AudioManager(), volumes] });
        world.Step(0.02);
        return volumes;
    }
}
