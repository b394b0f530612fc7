using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Profiles;

namespace Quillfern.Game.Profiles;

public sealed record PlayerToReport(PlayerProfile Player, string GameId) : IPopupArguments<ReportUserPopup>;

/// <summary>Asks what somebody has done. One report an evening is enough for each player, from everybody who plays here.</summary>
public sealed class ReportUserPopup : BasePopup<PlayerToReport>
{
    private static readonly (string Icon, string Reason)[] m_Reasons =
    [
        ("icons/person", "OFFENSIVE_NICKNAME"),
        ("icons/screen", "OFFENSIVE_AVATAR"),
        ("icons/chat", "FOUL_LANGUAGE"),
        ("icons/fire", "HARASSMENT"),
        ("icons/megaphone", "SPAM"),
    ];

    private readonly HashSet<(long By, long About)> m_Reported = [];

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
        return new PopupPanel(Text.Key("REPORT_X", ("NICKNAME", Words.ReformatName(player.Name))), Hide)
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
        var (player, game) = (Arguments.Player, Arguments.GameId);
        var pair = (UserManager.Instance.Information.UserID, player.UserId);
        Hide();
        if (!m_Reported.Add(pair))
        {
            Tell("ALREADY_SENT", "USER_ALREADY_REPORTED_MESSAGE");
            return;
        }
        var reply = await ExternalCommunicationManager.Instance.Ask(new ReportUser { ReportedUserId = player.UserId, Reason = reason, GameId = game });
        if (reply.IsResult(out _)) Tell("SUCCESFULLY_SENT", "USER_REPORTED_MESSAGE");
        // It may be tried again.
        else m_Reported.Remove(pair);
    }

    private void Tell(string title, string message) => ParentPopupManager.Show(new MessagePopupParams { Title = Text.Key(title), Message = Text.Key(message) });
}
