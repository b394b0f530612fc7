using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.Game.Tests.Accounts;

/// <summary>Tests a phone whose store knows the player's age. The scenario sets the store's answer.</summary>
public sealed class StoreAgeTests : GameTest
{
    protected override BaseConfig Config => Server.Config with { BuildPlatform = BuildPlatform.GooglePlay, BuildPlatformText = "android" };

    [Theory]
    [InlineData("AdultUser", "GDPR_ACCEPT_ALL")]
    [InlineData("MinorUser", "SupportButton")]
    [InlineData("GenericException", "PlusButton")]
    public void A_known_adult_isn_t_asked_a_minor_stays_out_and_in_doubt_the_game_asks(string scenario, string shown)
    {
        Server.Switch($$$"""
            {"switch":"answer","path":"config/get-config","set":{"/gameConfig/ageGateRequired":true,"/gameConfig/enablePlatformAgeGate":true,
             "/dataPairList/PLATFORM_AGE_GATE_CONFIG":"{\"android\":{\"enabled\":true,\"testMode\":true,\"ignoreEligibility\":true,\"scenario\":\"{{{scenario}}}\"}}"}}
            """);
        StartGame();
        Until(() => Reachable(shown) is not null, shown, 30);
        Assert.Equal(shown == "GDPR_ACCEPT_ALL", Reachable("GDPR_ACCEPT_ALL") is not null);
        if (shown != "SupportButton") return;
        Click(shown);
        Assert.Contains("showConversation", File.ReadAllText(Path.Combine(Host.DataFolder, "services", "help-desk.log")), StringComparison.Ordinal);
    }
}
