using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Profiles;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>The people whom the player has muted, so that he can hear them again.</summary>
public sealed class MutedPlayersPopup : BasePopup
{
    private const float WIDTH = 860, HEIGHT = 520;

    private Node m_Content = new();

    protected override Node Build()
    {
        m_Content = new Node();
        Fill();
        return new PopupPanel(Text.Key("MUTED_PLAYERS"), Hide) { Size = new Vector2(1000, 700), Content = { m_Content } };
    }

    protected override void OnShown() => Hear(MuteList.Instance.OnMutedPlayersUpdated, Fill);

    private void Fill()
    {
        m_Content.Clear();
        if (MuteList.Instance.MutedPlayers is not { Count: > 0 } muted)
        {
            m_Content.Add(new Label(Text.Key("NO_MUTED_PLAYERS"), TextLook.Faint, 32) { Name = "Nobody", Wraps = true, Size = new Vector2(640, 120) });
            return;
        }
        var list = new Column { Padding = new Edges(16), Spacing = 8 };
        foreach (var player in muted) list.Add(Row(player));
        var well = ListWell.Around(list, WIDTH, HEIGHT);
        well.Y = (HEIGHT - well.Size.Y) / 2;
        m_Content.Add(well);
    }

    private static Sheet Row(MutedPlayer player) => new(() => PopupManager.Instance.Show(new PlayerToSee(player.UserId)))
    {
        Name = $"Muted {player.UserId}",
        Size = new Vector2(WIDTH - 76, 104),
        Content =
        {
            new Face(player.UserId, player.AvatarUrl, 84) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 62 },
            new Label(Words.ReformatName(player.Nickname), TextLook.DarkBold, 30) { Anchor = Anchors.Left, X = 124, MaxWidth = 360 },
            new Button("ui/btn_naked_small", Text.Key("UNMUTE"), () => MuteList.Instance.AskToChange(player.UserId, player.Nickname), 28)
            { Name = "UnmuteButton", Anchor = Anchors.Right, X = -18, Size = new Vector2(210, 72) },
        },
    };
}
