using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>Explains the hill in a few words.</summary>
public sealed class LeagueInfoPopup : BasePopup
{
    private const float ROW = 132, FRAME = 176;

    protected override Node Build()
    {
        var rows = new Column { Spacing = 12, Size = new Vector2(860, 0), FillsAcross = true, Y = -16 };
        rows.Add(Tip("prizes/league_diamond", "LEAGUES_INFO_TITLE_1", "LEAGUES_INFO_DESC_1"));
        rows.Add(Tip("icons/league_points", "LEAGUES_INFO_TITLE_2", "LEAGUES_INFO_DESC_2"));
        rows.Add(Tip("icons/club", "LEAGUES_INFO_TITLE_3", "LEAGUES_INFO_DESC_3"));
        if (LeagueChallenge.Instance.LeagueChallengeAvailable) rows.Add(Tip("items/chest_league", "LEAGUES_INFO_TITLE_4", "LEAGUES_INFO_DESC_4"));
        return new PopupPanel(Text.Key("HOW_LEAGUES_WORK"), Hide) { Size = new Vector2(980, rows.Children.Count * (ROW + 12) + FRAME), Content = { rows } };
    }

    private static Frame Tip(string picture, string title, string text) => new("ui/frame_sheet")
    {
        Size = new Vector2(0, ROW),
        Content =
        {
            new Image(picture, 100) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 78 },
            new Label(Text.Key(title), TextLook.DarkBold, 30) { Anchor = Anchors.Left, Position = new Vector2(150, 30), MaxWidth = 680 },
            new Label(Text.Key(text), TextLook.Faint, 24) { Anchor = Anchors.Left, Position = new Vector2(150, -22), MaxWidth = 680, Wraps = true, LineHeight = 1.2f },
        },
    };
}
