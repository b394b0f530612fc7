using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>The page for players without a rank, with the number of hands until they get one.</summary>
public sealed class LeaguePopupUnrankedItem : Node
{
    public LeaguePopupUnrankedItem()
    {
        var data = LeagueManager.Instance.Data;
        var (played, needed) = data.Progress;
        var bar = new ProgressBar(440, 32);
        bar.SetProgress(played, needed);
        Add(new Image("fx/glow", 640) { Position = new Vector2(-40, 82), Light = true, Tint = "#C9DCFF66" });
        Add(new Image("prizes/league_unranked", 300) { Position = new Vector2(-40, 69) });
        Add(new Frame("ui/frame_panel")
        {
            Size = new Vector2(620, 168),
            Position = new Vector2(-40, -144),
            Content =
            {
                new Label(Text.Key("X_HANDS_TO_GO", ("HANDS", Math.Max(0, needed - played).ToString(CultureInfo.InvariantCulture))), TextLook.Title,
                    38) { Y = 42, MaxWidth = 580 },
                new Node { Y = -12, Content = { bar } },
                new PressArea(static () => PopupManager.Instance.Show(new LeagueHelp())) { Name = "UnrankedHelp", Stretch = 0 },
                new Label(data is { HasFallen: true, Current: { } rank }
                    ? Text.Key("RANK_COMES_BACK_INFO", ("RANK", LeagueLook.RankName(rank))) : Text.Key("LEAGUES_UNRANKED_INFO_SHORT"), TextLook.Soft, 22)
                {
                    Wraps = true,
                    PrefersOneLine = true,
                    LineHeight = 1.05f,
                    Y = -56,
                    MaxWidth = 580,
                },
            },
        });
    }
}
