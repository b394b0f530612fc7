/*
 * Builds the whole card in its constructor from the shop's offer, the coin that belongs to it and
 * the number that the player owns. After that only the label with the remaining time changes, once
 * when the card is enabled and then with each OnSecondPassed.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>
/// A card in the kiosk, with the pegs that hold it on the line. If the card is sold for a limited time, a label shows the time that is
/// left.
/// </summary>
internal sealed class HangingCard : Node
{
    /// <summary>
    /// Kept for CountDown, which needs the end time after the constructor has run.
    /// </summary>
    private readonly ScratchCardShopItemData m_Card;
    private readonly Label m_Left = new("", TextLook.Gold, 28) { Name = "CardTimeLeft", X = 18, MaxWidth = 190 };

    public HangingCard(ScratchCardShopItemData card, ItemData coin, long owned)
    {
        m_Card = card;
        // The look picks the pictures of card and coin as well as the foil's tint, so that they
        // match.
        var look = ScratchCardManager.LookOf(coin);
        Add(new Image($"scratch/card_{look}", 452) { Y = -258 });
        // Foil takes its size from its own picture, so it is scaled to fit the card. Nothing
        // scratches it here, and it stays whole.
        Add(new Foil { Y = -292.5f, Scale = new Vector2(0.481f), Tint = ScratchCardView.TintOf(look) });
        Add(new Label(Text.Key("SCRATCH_WIN_UP_TO"), TextLook.Title, 30) { Y = -86, MaxWidth = 360 });
        Add(new Image($"scratch/coin_{look}", 196) { Y = -250 });
        // The jackpot depends on the player's level, which is read when the card is built.
        Add(new Label(ScratchCardView.WordsOf(coin.JackpotAt(UserManager.Instance.Information.Level)), TextLook.Hero, 56) { Y = -388, MaxWidth = 400 });
        Add(new Image("scratch/peg") { Position = new Vector2(-150, -30) });
        Add(new Image("scratch/peg") { Position = new Vector2(150, -30) });
        Add(new Frame("ui/badge")
        {
            Active = owned > 0,
            Size = new Vector2(62),
            Position = new Vector2(82, -180),
            Content = { new Label($"{owned}", TextLook.Plain, 34) { MaxWidth = 50 } },
        });
        Add(new RoundButton("ui/btn_round_blue", "icons/eye", () => PopupManager.Instance.Show(new ScratchCardToSee(coin)), 80)
        {
            Name = $"See_{look}",
            Position = new Vector2(166, -146),
        });
        // The label is created for unlimited cards too, but stays inactive, and CountDown leaves
        // its text empty.
        Add(new Frame("ui/label")
        {
            Active = card.IsLimitedTime,
            Size = new Vector2(270, 58),
            Y = -466,
            Content = { new Image("icons/clock", 40) { X = -104 }, m_Left },
        });
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, CountDown);
        // Without this call the label would be empty until the next second passes.
        CountDown();
    }

    private void CountDown()
    {
        // The time is worked out anew from the end time, so a missed second causes no lasting
        // error.
        if (m_Card.IsLimitedTime) m_Left.Text = Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(m_Card.EndTime));
    }
}
