using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>Lists the players who are muted, so that the player can unmute them.</summary>
public sealed class MutedPlayersPopup : BasePopup
{
    private const float WIDTH = 860, HEIGHT = 520, TOP = -90;

    protected override IEnumerable<IEvent> Follows => [MuteList.Instance.OnMutedPlayersUpdated];

    protected override Node Build() => new PopupPanel(Text.Key("MUTED_PLAYERS"), Hide)
    {
        Size = new Vector2(1000, 700),
        Content =
        {
            MuteList.Instance.MutedPlayers is { Count: > 0 } muted
                ? new ListWell(WIDTH, HEIGHT)
                {
                    Anchor = Anchors.Top,
                    Y = TOP,
                    Rows = muted.Select(static player => new ListRow(player.UserId, (player.Nickname, player.AvatarUrl), () => Row(player))),
                }
                : new Label(Text.Key("NO_MUTED_PLAYERS"), TextLook.Faint, 32) { Name = "Nobody", Wraps = true, Size = new Vector2(640, 120) },
        },
    };

    private static Sheet Row(MutedPlayer player) => new(() => PopupManager.Instance.Show(new PlayerToSee(player.UserId)))
    {
        Name = $"Muted {player.UserId}",
        Size = new Vector2(0, 104),
        Content =
        {
            new Face(player.UserId, player.AvatarUrl, 84) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 62 },
            new Label(player.Nickname, TextLook.DarkBold, 30) { Anchor = Anchors.Left, X = 124, MaxWidth = 330 },
            new Button("ui/btn_naked_small", Text.Key("UNMUTE"), () => MuteList.Instance.AskToChange(player.UserId, player.Nickname), 28)
            { Name = "UnmuteButton", Anchor = Anchors.Right, X = -18, Size = new Vector2(280, 72) },
        },
    };
}
