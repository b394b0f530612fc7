/*
 * Lets the user report a player for one of a fixed set of reasons. PlayerToReport.Ask opens the
 * popup or says that a report was already sent, and pressing a reason closes the popup and sends
 * the report. Two records prevent a repeat: Pending while the answer is awaited, and the daily
 * cooldown once the server has confirmed. Pending is static, so it also holds for a new
 * PlayerToReport about the same player.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Profiles;

namespace Quillfern.Game.Profiles;

public sealed record PlayerToReport(PlayerProfile Player, string GameId) : IPopupArguments<ReportUserPopup>
{
    private const string REPORTED = "reported_players";

    /// <summary>The players whose reports the server hasn't confirmed yet.</summary>
    internal static HashSet<long> Pending { get; } = [];

    /// <summary>
    /// Ask and NoteReported have to use the same key, or a confirmed report wouldn't be found
    /// again.
    /// </summary>
    private string Key => $"{Player.UserId}";

    /// <summary>Asks what the other player has done, unless the user has already reported them today.</summary>
    public void Ask()
    {
        // The cooldown is only taken after the answer, so Pending covers the time between the
        // press and the reply.
        if (Pending.Contains(Player.UserId) || Cooldowns.HasTakenToday(REPORTED, Key))
            PopupManager.Instance.ShowMessage(Text.Key("ALREADY_SENT"), Text.Key("USER_ALREADY_REPORTED_MESSAGE"));
        else PopupManager.Instance.Show(this);
    }

    /// <summary>
    /// Call this only after the server has confirmed, since a failed report would otherwise use up
    /// the day.
    /// </summary>
    internal void NoteReported() => Cooldowns.TryTakeToday(REPORTED, Key);
}

/// <summary>Asks what another player has done. Each user of this device can report the same player once a day.</summary>
public sealed class ReportUserPopup : BasePopup<PlayerToReport>
{
    /// <summary>
    /// Each reason is at once the key of its label, the name of its button and the value sent to
    /// the server, so renaming one changes all three.
    /// </summary>
    private static readonly (string Icon, string Reason)[] m_Reasons =
    [
        ("icons/person", "OFFENSIVE_NICKNAME"),
        ("icons/screen", "OFFENSIVE_AVATAR"),
        ("icons/chat", "FOUL_LANGUAGE"),
        ("icons/fire", "HARASSMENT"),
        ("icons/megaphone", "SPAM"),
    ];

    protected override Node Build()
    {
        var reasons = new Column { Spacing = 10, Size = new Vector2(680, 0), FillsAcross = true, Y = -74 };
        foreach (var (icon, reason) in m_Reasons)
            reasons.Add(new Sheet(() => Report(reason))
            {
                Name = reason,
                Size = new Vector2(0, 88),
                Content =
                {
                    new Image(icon, 58) { X = -288 },
                    new Label(Text.Key(reason), TextLook.DarkBold, 29) { Pivot = Anchors.Left, X = -236, MaxWidth = 440 },
                    new Image("icons/arrow_right", 40) { X = 304, Tint = "#C99A62" },
                },
            });
        var player = Arguments.Player;
        return new PopupPanel(Text.Key("REPORT_X", ("NICKNAME", player.Name)), Hide)
        {
            Size = new Vector2(840, 790),
            Y = -10,
            Content =
            {
                new Face(player.UserId, player.Avatar, 128, player.Level) { Position = new Vector2(-270, 256) },
                new Label(Text.Key("REPORT_MESSAGE"), TextLook.DarkBold, 34) { Pivot = Anchors.Left, Position = new Vector2(-184, 274), MaxWidth = 520 },
                new Label(Text.Key("REPORT_IS_SECRET"), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = new Vector2(-184, 232), MaxWidth = 520 },
                reasons,
            },
        };
    }

    private async void Report(string reason)
    {
        // Kept in a local, so that the steps after the wait don't depend on a popup that is
        // already hidden.
        var asked = Arguments;
        Hide();
        PlayerToReport.Pending.Add(asked.Player.UserId);
        var reply = await ExternalCommunicationManager.Instance.Ask(
            new ReportUser { ReportedUserId = asked.Player.UserId, Reason = reason, GameId = asked.GameId });
        // Removed before the reply is examined, so that a failed report doesn't leave the player
        // blocked.
        PlayerToReport.Pending.Remove(asked.Player.UserId);
        // After a failure, the player can try again.
        if (!reply.IsResult(out _)) return;
        asked.NoteReported();
        Show(new MessagePopupParams { Title = Text.Key("SUCCESFULLY_SENT"), Message = Text.Key("USER_REPORTED_MESSAGE") });
    }
}
