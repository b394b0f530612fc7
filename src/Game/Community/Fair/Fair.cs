using Quillfern.Engine.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>How metals are called, and what chests look like.</summary>
internal static class Fair
{
    public const string SMALLEST = "bronze";

    /// <summary>"silver", in the player's language.</summary>
    public static Text NameOf(string tier) => Text.Key("CLUB_TIER_" + tier.ToUpperInvariant());

    public static string ChestOf(string tier) => "items/chest_club_" + (tier.Length > 0 ? tier : SMALLEST);

    /// <summary>Of the metal that the player has reached; of the first one before that.</summary>
    public static string ChestOf(CommunityChallenge challenge) => ChestOf(challenge.Tiers[Math.Max(0, challenge.TierReached)].LanguageKeyTierName);
}
