using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;
using Quillfern.Protocol.Tips;

namespace Quillfern.Game.Tips;

/// <summary>Manages tips for the dealer of a poker table, and her thanks.</summary>
public sealed class DealerTips : PlayerManager<DealerTips>
{
    private const string TIP_THE_DEALER_ACCEPTED_SAVE_KEY = "TipTheDealerAccepted";
    private const int THANKS = 6;

    protected override void OnCreate()
    {
        GamesController.Instance.Listen<TipTheDealerData>(TipCommands.GIVEN, ShowOwn, atOnce: true);
        GamesController.Instance.Listen<TipTheDealerData>(TipCommands.GIVEN, Show);
        Hear(GamesControllerEvents.OnGameStarted, Begin);
    }

    /// <summary>Tips the dealer. Until the player has given their first tip, this asks for confirmation.</summary>
    internal static void Offer(PokerGame game, Action given)
    {
        if (SaveAndLoadProxy.Instance.LoadBool(TIP_THE_DEALER_ACCEPTED_SAVE_KEY)) Give();
        else PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("TIP_THE_DEALER_DECISION_TITLE"),
            Message = Text.Key("TIP_THE_DEALER_DECISION_MESSAGE", ("AMOUNT", Amounts.Written(game.Tournament.SmallBlind))),
            NoText = Text.Key("NOT_NOW"),
            YesText = Text.Key("TIP_THE_DEALER"),
            YesAction = Give,
            IsAboutTable = true,
        });

        void Give()
        {
            game.Server.Say(TipCommands.GIVE, []);
            given();
        }
    }

    /// <summary>Shows the player's own tip immediately, while the table may still be showing earlier messages.</summary>
    internal static void ShowOwn(BaseGame game, TipTheDealerData tip)
    {
        if (game is not PokerGame poker || poker.Table.Seats.User is not { } user || user.ServerSeatIndex != tip.seatIndex) return;
        poker.Find<TipSaucer>().FirstOrDefault()?.EndWait();
        if (!tip.isTaken) return;
        SaveAndLoadProxy.Instance.SaveBool(TIP_THE_DEALER_ACCEPTED_SAVE_KEY, true);
        // The server's number may count a win that the player hasn't seen yet.
        user.UserChips -= tip.tipAmount;
        poker.Events.ChipsUpdated(user);
        Thank(poker, tip, user);
    }

    /// <summary>Takes over the player's stack after a tip and, if it isn't the local player's, shows the tip.</summary>
    internal static void Show(BaseGame game, TipTheDealerData tip)
    {
        if (game is not PokerGame poker || poker.Table.Seats.At(tip.seatIndex) is not { } player) return;
        if (tip.updatedChipsBankValue >= 0)
        {
            player.UserChips = tip.updatedChipsBankValue;
            poker.Events.ChipsUpdated(player);
        }
        if (tip.isTaken && !player.IsClientUser) Thank(poker, tip, player);
    }

    private static void Thank(PokerGame game, TipTheDealerData tip, PokerPlayerData player)
    {
        if (game.Find<PokerView>().FirstOrDefault() is not { } view || view.Places.At(player.SeatIndex) is not { } parts) return;
        view.Float("-" + Amounts.Written(tip.tipAmount), player.SeatIndex);
        view.Chips.Animate(
            parts.Seat.WorldPosition, view.Dealer.Hand, 0.75f, 0.09f, 5, Ease.InQuad, ChipsCalculator.LowestKind(game.Tournament.SmallBlind), 0.15f
                + 0.1f * Random.Shared.NextSingle());
        // While she deals, the dealer has no paw free for a gesture of thanks.
        if (game.Table.Queue.IsIdle) view.Dealer.Thank(player.IsClientUser ? default : parts.Seat.Position);
        // Her words depend on the player's chips, so that everybody at the table reads the same.
        var words = new Random((int)tip.updatedChipsBankValue).Next(THANKS) + 1;
        view.Dealer.Talk();
        game.Find<TipSaucer>().FirstOrDefault()?.Say(Text.Key("TIP_THE_DEALER_MESSAGE_" + words, ("NAME", player.UserName)));
    }

    private static void Begin(BaseGame game)
    {
        if (game is PokerGame { View: PokerView view, Tournament: { IsTutorial: false, Template.IsTipTheDealerEnabled: true } } poker)
            view.BesideDealer.Add(new TipSaucer(poker));
    }
}
