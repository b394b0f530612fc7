using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Editions;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Promotions;
using Quillfern.Game.Reminders;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Boardwalk;

/// <summary>The board game: players roll dice, walk along the streets, and build houses with the cards that they collect.</summary>
public sealed class BoardwalkFeature : Feature
{
    public override void Begin()
    {
        _ = BoardwalkManager.Instance;
        _ = RollingParty.Instance;
        _ = BoardwalkPaidRollController.Instance;
        _ = PaidRollIntroduction.Instance;
        _ = FirstCall.Instance;
        ItemAction.Uses[ItemTypes.CARD_PACK] = CardPacks.Use;
        ItemInfo.Contents[ItemTypes.CARD_PACK] = static pack => new PackColours(pack);
        ItemAction.Uses[ItemTypes.PAID_ROLL] = new(Text.Key("USE"), static die =>
        {
            // If these dice are an unclaimed gift, the player first has to claim them on the board.
            if (PaidRollIntroduction.GiftOf(die.ItemId) > 0) BoardwalkPopup.Open();
            else BoardwalkPopup.Open(die.ItemId);
            return Task.CompletedTask;
        })
        {
            IsOpen = static () => PaidRollIntroduction.IsOffered,
            IsForPlayer = static die => PaidRollIntroduction.IsFarEnough && DeluxeDice.IsShown(die.ItemId),
        };
        InventoryManager.Gifts[ItemTypes.PAID_ROLL] = PaidRollIntroduction.GiftOf;
        ItemAction.Sources[ItemTypes.PAID_ROLL] = new(Text.Key("BUY_NOW"), static die => DiceOffer.Open(die.ItemId));
        // While the board is open, deluxe dice fly to their own button there. All other items fly to the packs button, which opens the
        // whole inventory.
        ItemsFeature.Homes["board"] = static item => DeluxeDice.TileOf(item.ItemId) ?? Stage.Current.Root.Find("PacksButton");
        Destinations.Add(MissionGroupType.Boardwalk.Destination, static () =>
            PopupManager.Instance.Show<BoardwalkPopup>(), static () => BoardwalkManager.Instance.BoardwalkData is not null);
        Destinations.Add(Announcement.DELUXE_DICE, static () =>
            _ = DiceOffer.Open(DiceOffer.First ?? ItemIds.JADE_DICE), static () => PaidRollIntroduction.IsFarEnough);
        DealManager.Instance.IsUnwelcome = PopupManager.Instance.IsPopupOpen<BoardwalkPopup>;
        MissionCollectionManager.Instance.DelayReports(
            static () => new Until(static () => !BoardwalkManager.Instance.DoingDiceRoll), MissionKeywords.WIN_CHIPS_BOARD);
    }

    public override IEnumerable<HamburgerEntry> InMenu =>
        [new("icons/crown", Text.Key("COLLECTION"), static () => PopupManager.Instance.Show(new CollectionToSee(Kind: null)))];

    public override IEnumerable<BaseHUDButton> InLobby => [new BoardwalkHUDButton { Place = HudPlace.Board, Scenery = BoardBackdrop.Pictures }];

    public override IEnumerable<Handout> ForTheBroke => BoardwalkManager.Instance.CanRollDice
        ? [new(Text.Key("TO_THE_BOARD"), 0, BoardwalkPopup.Open) { Gift = Text.Key("FREE_ROLL") }]
        : [];

    public override IEnumerable<ProfilePage> InProfile(PlayerProfile player) =>
        BoardwalkManager.Instance.BoardwalkData is null ? [] : [new(Text.Key("TREASURES"), () => new TreasuresPage(player))];

    public override IEnumerable<SettingsEntry> InSettings => BoardwalkManager.Instance.BoardwalkData is { Editions.Count: > 1 } board
        ? [new("icons/globe", "BOARD_PLACE", PopupManager.Instance.Show<BoardSelectPopup>, board.Edition.Name)
        { Follows = [BoardwalkEvents.OnDataProcessed] }]
        : [];

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor =>
        BoardwalkManager.Instance is { BoardwalkData: not null, TimeUntilClaim: > Reminder.NEARLY_READY and var left }
            ? [(NotificationType.BoardwalkRollReady, left)] : [];

    public override IReadOnlyList<Exhibit> Exhibits => BoardwalkExhibits.All;
}
