using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Testing;
using Xunit.v3;

namespace Quillfern.Shared;

/// <summary>Makes the server as silent as others, which send nothing that only our own server has added.</summary>
internal static class OtherServer
{
    /// <summary>
    /// What other servers never send, or not always: names of whole results, names of members wherever they are, and paths to members that
    /// are only missing there. A list's name stands for its elements, too.
    /// </summary>
    private static readonly HashSet<string> m_Missing =
    [
        "AchievementList", "CatchUp", "ItemsChanged", "KeepToldLevel", "PiggyBank",
        Balance.KEY, NumberedRequest.KEY, NumberedRequest.ANSWER,
        "amountLeft", "bestHandCards", "chipsForSpare", "countedTemplateIds", "currencyPrice", "discountPercentage", "isLargest", "lostSeats",
        "nextNameChangeAllowed", "passwordAskedAt", "primarySliceColor", "referrerKey", "secondarySliceColor", "spares", "stampCard", "toldLevel",
        "totalContribution",
        "badgeProgress", "blindsRiseIn", "handGain", "isHandVoid", "isLastChance", "isRepeated", "lastMove", "missedBuyin", "timeLeft",
        "AcceptRequest/notificationId", "BuyItem/inventoryRow", "CheckPaymentQueue/results/highestPricePoint", "CheckPaymentQueue/results/rewards",
        "Claim/claimedWithAds", "Claim/message", "Claim/packageId", "ClaimAchievement/rewards", "CollectBonus/reward", "ConsumeToken/itemId",
        "FinalizeSteamPayment/rewards", "GetItems/number", "LogPayment/comfortPrice", "LogPayment/credited", "LogPayment/highestPricePoint",
        "LogPayment/packageId", "LogPayment/rewards", "MissionClaim/rewards/amount", "OpenCardPack/rewards/type", "SelectAvatar/itemId",
        "SendFriendRequest/areFriends", "UseItem/result", "piggy_bank_updated/number",
    ];

    /// <summary>Whether all games of this run are played with such a server.</summary>
    internal static bool IsWanted => Environment.GetEnvironmentVariable("QUILLFERN_SERVER") == "other";

    public static void Imitate(Faults faults)
    {
        faults.EditResult = static result =>
        {
            var name = $"{result["cmd"]}";
            if (m_Missing.Contains(name)) result.Clear();
            else Reduce(result, name);
        };
        faults.EditMessage = static (command, message) =>
        {
            var rest = new SocketObject();
            foreach (var (name, value) in message)
                if (!IsMissing(command, name)) rest[name] = value;
            return rest;
        };
        faults.Add(JsonText.Parse($$"""{"switch":"break","command":"Login","how":"missing","key":"{{NumberedRequest.KNOWN}}"}"""));
    }

    private static void Reduce(JsonNode? part, string path)
    {
        if (part is JsonArray list)
            foreach (var one in list) Reduce(one, path);
        if (part is not JsonObject record) return;
        foreach (var (name, value) in record.ToArray())
            if (IsMissing(path, name)) record.Remove(name);
            else Reduce(value, $"{path}/{name}");
    }

    private static bool IsMissing(string path, string name) => m_Missing.Contains(name) || m_Missing.Contains($"{path}/{name}");
}

/// <summary>Marks tests of what players buy, claim and open. They run a second time with a server that is as silent as others.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class AlsoOtherServerAttribute : Attribute, ITraitAttribute
{
    public IReadOnlyCollection<KeyValuePair<string, string>> GetTraits() => [new("Server", "other")];
}
