using Quillfern.Engine.Gallery;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Items;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <summary>Tables where one plays for a cup until only one player is left.</summary>
public sealed class CupsFeature : Feature
{
    public override void Begin()
    {
        _ = CupTables.Instance;
        ItemAction.Uses[ItemTags.TICKET] = CupTickets.Action;
        Ways.Add("show_sit_and_go", static () => PopupManager.Instance.Show(new CupOffer(Cup!)), static () => Cup is not null);
        Ways.Add("show_spin_and_play", static () => CupOffers.Show(MerryWheel!), static () => MerryWheel is not null);
    }

    public override IReadOnlyList<Exhibit> Exhibits => CupsExhibits.All;

    /// <summary>The dearest that the player may play and can pay.</summary>
    private static Tournament? Cup =>
        TournamentManager.Instance.GetCurrentActiveTournamentsByType(TournamentType.SitNGo).LastOrDefault(static table => table.MinBuyin <= Wallet.Instance.Chips);

    private static Tournament? MerryWheel =>
        TournamentManager.Instance.GetCurrentActiveTournamentsByType(TournamentType.SpinAndPlay).FirstOrDefault(static table => !table.Locked);
}
