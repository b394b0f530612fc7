using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <summary>The lobby's cards for tables with cups: two decks, with the card of the cash tables between them.</summary>
internal sealed class CupDecks : HubCards
{
    private const float FROM_MIDDLE = 424, SCALE = 386 / 400f, SECONDS_TO_READ = 2;

    private readonly CupDeck[] m_Decks =
    [
        new(TournamentType.SitNGo) { Position = new Vector2(-FROM_MIDDLE, 16), Scale = new Vector2(SCALE) },
        new(TournamentType.SpinAndPlay) { Position = new Vector2(FROM_MIDDLE, 16), Scale = new Vector2(SCALE) },
    ];

    private bool m_IsUnlocking;

    public CupDecks() => Add([.. m_Decks]);

    protected override bool IsBusy => m_IsUnlocking;

    protected override void OnCreate()
    {
        base.OnCreate();
        Hear(ItemEvents.OnNewItemsAcquired, ShowTickets);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_IsUnlocking = false;
        Run(ShowUnlocked());
    }

    protected override void Fill()
    {
        foreach (var deck in m_Decks) deck.Fill();
    }

    protected override void FollowPurse()
    {
        foreach (var deck in m_Decks) deck.FollowPurse();
    }

    /// <summary>Draws the cards again when the player has got tickets, since these pay for seats.</summary>
    private void ShowTickets(IReadOnlyList<ItemData> gained)
    {
        if (gained.Any(static item => item.HasTag(ItemTags.TICKET))) Fill();
    }

    /// <summary>
    /// Shows the tables that new levels or a purchase have opened, one after the other, while no popup is open. Each table stays on top of its cards
    /// until the next one is shown or a popup opens, but only for a moment if the player can't pay for a seat there. Then the table that suits the
    /// player's chips takes its place.
    /// </summary>
    private IEnumerator ShowUnlocked()
    {
        var waiting = TournamentManager.Instance.UnlockedTournamentsDuringGameplay;
        while (true)
        {
            yield return new Until(() => waiting.Count > 0 && Attention.IsFreeFor(Unasked.LobbyChange));
            var next = waiting[0];
            waiting.RemoveAt(0);
            if (Array.Find(m_Decks, deck => deck.Holds(next)) is not { } deck) continue;
            m_IsUnlocking = true;
            yield return deck.Unlock(next);
            m_IsUnlocking = false;
            yield return new Seconds(SECONDS_TO_READ);
            if (Wallet.Instance.Chips >= next.MinBuyin || CupTickets.For(next, next.MinBuyin) is not null)
                yield return new Until(() => waiting.Count > 0 || PopupManager.Instance.Top is not null);
            // The player may have turned to another card meanwhile.
            if (deck.Top?.Uid == next.Uid) deck.LayFitting();
        }
    }
}
