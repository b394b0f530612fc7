/*
 * Offers a mission that pays three jade dice once to players from level 3. Of describes it and
 * Claim pays it out; both ask IsTaken, which looks for the player's row in board_gift. That row is
 * the record of the claim, so without it the player could claim again.
 */
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Boardwalk;

/// <summary>Whoever has come far enough for deluxe dice gets his first ones as a gift, once.</summary>
internal sealed class DiceGift(Services services)
{
    public const int MISSION = 9001;

    public const string STORAGE = "CREATE TABLE board_gift (account INTEGER PRIMARY KEY REFERENCES account (id)) STRICT";

    private const int LEVEL = 3, DICE = 3;

    /// <summary>One reward for each die.</summary>
    private static IReadOnlyList<Prize> Dice => [.. Enumerable.Repeat(Prize.Item(ItemIds.JADE_DICE), DICE)];

    public Mission Of(int player) => new()
    {
        MissionId = MISSION,
        MissionType = "boardwalk",
        Title = "MISSION_DELUXE_GIFT",
        Description = "MISSION_DELUXE_GIFT_INFO",
        Level = LEVEL,
        Progress = 1,
        IsClaimed = IsTaken(player),
        Rewards = Dice,
    };

    public MissionClaimed Claim(int player)
    {
        if (IsTaken(player)) return Refuse(MissionClaimed.ALREADY_CLAIMED);
        // The pattern also fails if no account is found, which gets the same answer as a level
        // that is too low.
        if (services.Accounts.Find(player) is not { Level: >= LEVEL }) return Refuse(MissionClaimed.LEVEL_TOO_LOW);
        // The row goes in before the dice are given, so that a failure here gives nothing.
        services.Database.Execute($"INSERT INTO board_gift (account) VALUES ({player})");
        services.Purse.Give(player, Dice);
        return new() { MissionId = MISSION, Success = true, Rewards = Dice };
    }

    private bool IsTaken(int player) => services.Database.Number($"SELECT COUNT(*) FROM board_gift WHERE account = {player}") > 0;

    private static MissionClaimed Refuse(string why) => new() { MissionId = MISSION, Message = why };
}
