/// <summary>
/// Tests the player ids called puids: how typed text is formatted, how a puid follows from a seed,
/// and how the mock records keep puids unique and stable.
/// </summary>
public sealed class PuidTests : StorageTest
{
    /// <summary>
    /// Eight letters are kept, and vowels and digits are dropped. Completing a group adds its dash.
    /// Deleting that dash, from "# BDF-" to "# BDF", also removes the F, or the dash would come
    /// straight back.
    /// </summary>
    [Theory]
    [InlineData("  #bdf-ghj-kl  ", "", "# BDF-GHJ-KL")]
    [InlineData("BDFGHJKLMP", "", "# BDF-GHJ-KL")]
    [InlineData("BDFGHJ", "", "# BDF-GHJ-")]
    [InlineData("# BDF", "# BD", "# BDF-")]
    [InlineData("# BDF", "# BDF-", "# BD")]
    [InlineData("aeiou123", "", "# ")]
    public void TypedTextIsFormatted(string typed, string before, string shown) =>
        PuidUtils.FormatPuidInteractive(typed, before).ShouldBe(shown);

    [Theory]
    [InlineData("abc", "BDFBDFBD")]
    [InlineData("7", "KKKKKKKK")]
    public void APuidIsDerivedFromItsSeed(string seed, string puid) => PuidUtils.MakePuid(seed).ShouldBe(puid);

    [Fact]
    public void EveryPlayerGetsAPuidOfTheirOwnAndKeepsIt()
    {
        // The first candidates of these two ids are equal.
        var candidates = new Dictionary<string, string>();
        // Tries ids until one has a candidate that is already taken. The range is lazy, so the
        // search ends at the first collision.
        var second = Enumerable
            .Range(0, int.MaxValue)
            .Select(number => $"device{number}")
            .First(id => !candidates.TryAdd(MockPuidUtils.DeviceIdToPuid(id), id));
        // TryAdd left the earlier id in place, so this lookup finds the other half of the pair.
        string[] devices = [candidates[MockPuidUtils.DeviceIdToPuid(second)], second];

        var puids = Array.ConvertAll(devices, LogIn);

        puids.ShouldBeUnique();
        puids.ShouldAllBe(puid => puid.Length == 8 && PuidUtils.NormalisePuid(puid) == puid);
        // Logging in again after the restart must find the stored records. This matters most for
        // the second device, whose puid isn't its first candidate.
        Restart();
        devices.Select(LogIn).ShouldBe(puids);
        MockPuidUtils.GetPuidRecordByPuid(puids[1])!.profileId.ShouldBe(second);

        static string LogIn(string device)
        {
            MockPuidUtils.AddPuidRecord(device);
            return MockPuidUtils.GetPuidRecordByProfileId(device)!.puid;
        }
    }
}
