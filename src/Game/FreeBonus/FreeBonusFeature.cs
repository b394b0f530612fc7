using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Reminders;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;

namespace Quillfern.Game.FreeBonus;

/// <summary>The well in the village, where players collect free chips and board money every few hours.</summary>
public sealed class FreeBonusFeature : Feature
{
    public override void Begin() => _ = FreeBonusManager.Instance;

    public override IEnumerable<BaseHUDButton> InLobby =>
    [
        new FreeBonusHUDButton(FreeBonusChannel.Chips) { Place = HudPlace.FreeChips },
        new FreeBonusHUDButton(FreeBonusChannel.HalvestraMoney) { Place = HudPlace.FreeBoardMoney },
    ];

    public override IEnumerable<Node> UnderChips => [new FreeBonusHUDButton(FreeBonusChannel.Chips) { Place = HudPlace.FreeChips }];

    public override IEnumerable<Node> UnderBoardMoney =>
        [new FreeBonusHUDButton(FreeBonusChannel.HalvestraMoney) { Place = HudPlace.FreeBoardMoney }];

    public override IEnumerable<Handout> ForTheBroke => FreeBonusManager.Instance.HandoutOf(FreeBonusChannel.Chips) is { } well ? [well] : [];

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor
    {
        get
        {
            foreach (var (channel, type) in ((FreeBonusChannel, NotificationType)[])
                [(FreeBonusChannel.Chips, NotificationType.FreeChipsReady), (FreeBonusChannel.HalvestraMoney, NotificationType.FreeHalvestraMoneyReady)])
                if (FreeBonusManager.Instance.SecondsLeft(channel) is > Reminder.NEARLY_READY and var left) yield return (type, left);
        }
    }

    public override IReadOnlyList<Exhibit> Exhibits => FreeBonusExhibits.All;
}
