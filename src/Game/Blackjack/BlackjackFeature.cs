using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Hud;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Blackjack.View;
using Quillfern.GameBase;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack;

/// <summary>Tables where everybody plays against the dealer.</summary>
public sealed class BlackjackFeature : Feature
{
    private static readonly TableGame m_Game =
        new(JoinTable.BLACKJACK, BlackjackSettings.MOST_TABLES, static seating => new BlackjackGame(seating))
        {
            Dress = static game => Dress((BlackjackGame)game),
            Tile = static game => new MultiTableBlackjack((BlackjackGame)game),
            Notices = static game => new BlackjackNotices((BlackjackGame)game),
            Rules = new("icons/help", Text.Key("BLACKJACK_RULES"), static () => TipManager.Instance.ShowTip(TipId.BlackjackExplanation, force: true)),
            TopsOff = static () => StartBlackjackPopup.AutoTopOff,
            Entrance = new("icons/blackjack", static () => PopupManager.Instance.Show(new BlackjackChoice())),
        };

    public override IEnumerable<BaseHUDButton> InLobby => [new BlackjackHUDButton { Place = HudPlace.Blackjack, Greeting = Text.Key("NEW_BLACKJACK") }];

    public override IReadOnlyList<Exhibit> Exhibits => BlackjackExhibits.All;

    public override void Begin()
    {
        GamesController.Instance.Offer(m_Game, TournamentType.Blackjack);
        TableDestinations.Add(
            MissionGroupType.Blackjack,
            static tables => SelectBlackjackPopup.Suiting([.. tables.Where(static table => !table.Locked).OrderBy(static table => table.MinBuyin)]),
            static table => PopupManager.Instance.Show(new BlackjackBuyIn(table)),
            static _ => PopupManager.Instance.Show(new BlackjackChoice()));
    }

    /// <summary>Makes the view of an open table, with the player's controls over it.</summary>
    internal static BlackjackView Dress(BlackjackGame game)
    {
        var view = new BlackjackView(game);
        view.Above.Add(new BlackjackHud(game, view));
        return view;
    }
}
