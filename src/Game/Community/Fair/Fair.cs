using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>Names and pictures of the fair's chests, which come in several metals.</summary>
internal static class Fair
{
    public const string SMALLEST = "bronze";

    /// <summary>Returns the metal of the chest that the player has earned or, if they haven't earned any, could have had.</summary>
    public static string MetalOf(CommunityChallengeResult result) => result.Tier?.LanguageKeyTierName ?? SMALLEST;

    /// <summary>Returns the name of a metal in the player's language, such as "silver". Some servers have other metals.</summary>
    public static Text NameOf(string tier) =>
        "CLUB_TIER_" + tier.ToUpperInvariant() is var key && LanguageManager.Instance.Knows(key) ? Text.Key(key) : SizeOf(tier);

    /// <summary>Returns the name of a metal's chest, such as "Silver chest". A chest of another server's metal is called by that alone.</summary>
    public static Text ChestNameOf(string tier) =>
        "CHEST_CLUB_" + tier.ToUpperInvariant() is var key && LanguageManager.Instance.Knows(key) ? Text.Key(key) : NameOf(tier);

    /// <summary>Returns the name of a chest's size. Some servers send its text key.</summary>
    public static Text SizeOf(string title) => LanguageManager.Instance.Knows(title) ? Text.Key(title) : title;

    /// <summary>Returns a club's place among all clubs; a dash if it is unknown.</summary>
    public static string PlaceOf(int rank) => rank > 0 ? $"{rank}" : "-";

    public static string ChestOf(string tier) =>
        "items/chest_club_" + tier is var own && Stage.Current.Host.Pictures.Has(own) ? own : "items/chest_club_" + SMALLEST;

    /// <summary>Returns the picture of a chest in the metal that the player has reached, or else in the lowest one.</summary>
    public static string ChestOf(CommunityChallenge challenge) => ChestOf(challenge.Tiers[Math.Max(0, challenge.TierReached)].LanguageKeyTierName);
}
