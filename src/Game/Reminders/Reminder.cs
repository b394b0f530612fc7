using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Reminders;

/// <summary>A sentence for the player while he is elsewhere, in the language in which he has left.</summary>
/// <param name="FireTime">Seconds by the host's clock.</param>
public sealed record Reminder(NotificationType Type, double FireTime)
{
    /// <summary>Seconds. Nobody is called for what he could have waited for.</summary>
    public const int NEARLY_READY = 2;

    /// <summary>For what begins at the same moment as other things: not everything comes at the same minute.</summary>
    public static int SomeMinutes => Random.Shared.Next(600);

    private readonly string m_Key = Type switch
    {
        NotificationType.MissionsReady2 or NotificationType.MissionsReady3 => "REMINDER_MISSIONS_READY",
        NotificationType.LeagueRankUpReminder12 or NotificationType.LeagueRankUpReminder6 => "REMINDER_LEAGUE_RANK_UP",
        _ => "REMINDER_" + string.Concat($"{Type}".Select(static (letter, i) => (i > 0 && char.IsUpper(letter) ? "_" : "") + char.ToUpperInvariant(letter))),
    };

    public string Title => Text.Key(m_Key + "_TITLE").Value;
    public string Message => Text.Key(m_Key + "_MESSAGE").Value;

    public JsonObject ToJson() => new()
    {
        ["id"] = (int)Type,
        ["time"] = DateTimeOffset.UtcNow.AddSeconds(FireTime - Stage.Current.Host.Clock).ToUnixTimeSeconds(),
        ["title"] = Title,
        ["message"] = Message,
    };
}
