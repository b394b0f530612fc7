/*
 * Hands the social component one INIT command, either as JSON text under a single key or as
 * separate fields, and expects the same record from both.
 */
using Quillfern.GameBase.Social;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Tests.Social;

public sealed class SocialMessageTests : StageTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_social_server_may_send_JSON_text_or_numbers_of_any_type(bool isText)
    {
        LuckyDiceConfig? read = null;
        var line = Stage.Root.AddComponent(new SocialClientServerServiceComponent());
        line.OnCommand += (_, payload) => read = SocketRecord.Read<LuckyDiceConfig>(payload);
        // The types differ on purpose: the int 7 has to arrive as the float 7, and the long 3 as
        // startingLevel.
        SocketObject sent = new() { ["startingLevel"] = 3L, ["betFactor"] = 12.5f, ["betFactorFirstSession"] = 7, ["betOptions"] = (int[])[500, 1_000] };
        line.Receive(LuckyDiceCommands.INIT, isText ? new() { ["jsonformat"] = sent.ToJson() } : sent);
        Assert.Equal((3, 12.5f, 7f), (read?.startingLevel, read?.betFactor, read?.betFactorFirstSession));
        Assert.Equal([500, 1_000], read!.betOptions);
    }
}
