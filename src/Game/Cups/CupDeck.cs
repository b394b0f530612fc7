using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

/// <summary>All tables of a kind as a deck of cards, with one on top. Arrows on the top card lead to the other tables.</summary>
internal sealed class CupDeck(TournamentType type) : Node
{
    private const float TURN = 0.12f;

    private Tournament[] m_Tables = [];

    /// <summary>The card on top. Null if there are no tables of this kind.</summary>
    private HubPanel? m_Card;
    private int m_BuyIn;

    /// <summary>
    /// Whether the top table was the recommended one when it was put there. Then it gives way when another one is recommended. Otherwise, it
    /// stays: the player has chosen it, or a new level has brought it.
    /// </summary>
    private bool m_FollowsPurse;

    /// <summary>The table on top. Null if there are no tables of this kind.</summary>
    public Tournament? Top { get; private set; }

    public bool Holds(Tournament table) => m_Tables.Contains(table);

    /// <summary>Reads the catalogue again. The top table stays on top, unless it is gone.</summary>
    public void Fill()
    {
        m_Tables = [.. TournamentManager.Instance.GetTournamentsByType(type)];
        if (Array.Find(m_Tables, table => table.Uid == Top?.Uid) is { } top) Top = top;
        else Choose(null);
        Draw();
    }

    /// <summary>Puts a table on top and shows how its lock springs open.</summary>
    public IEnumerator Unlock(Tournament table)
    {
        Lay(table);
        var card = m_Card!;
        card.Lock(table.Template.Level);
        var rays = new Image("fx/rays", 1100) { Y = 60, Light = true, Alpha = 0.75f };
        Insert(0, rays);
        yield return new Seconds(0.4f);
        // The player may have opened a popup meanwhile.
        yield return new Until(static () => Attention.IsFreeFor(Unasked.LobbyChange));
        yield return card.Unlock(isHeard: false);
        rays.TweenAlpha(0, 0.3f, Ease.Linear).OnComplete(rays.Destroy);
    }

    /// <summary>Puts the recommended table on top.</summary>
    public void LayFitting() => Lay(null);

    /// <summary>Draws the top card again if another table or buy-in suits the player's chips now.</summary>
    public void FollowPurse()
    {
        var fitting = m_FollowsPurse ? CupCards.Recommend(m_Tables) : Top;
        if (fitting != Top || Top is not null && CupOffers.LevelFor(Top) != m_BuyIn) Lay(fitting);
    }

    private HubPanel Make(Tournament table)
    {
        var card = CupCards.Make(table);
        m_BuyIn = CupOffers.LevelFor(table);
        var number = Array.IndexOf(m_Tables, table);
        if (number > 0) card.Add(Arrow(number - 1, -1));
        if (number + 1 < m_Tables.Length) card.Add(Arrow(number + 1, 1));
        card.AddMarks(table);
        if (LevelUps.Instance.HasStillToOpen(table)) card.Lock(table.Template.Level);
        Add(card);
        return card;
    }

    private RoundButton Arrow(int number, int side) => new("ui/btn_round_blue", "icons/arrow_right", () => Turn(m_Tables[number]), 84)
    {
        Name = side < 0 ? "CardBefore" : "NextCard",
        Lasts = (this, side),
        Position = new Vector2(178 * side, 92),
        Scale = new Vector2(side, 1),
    };

    private void Lay(Tournament? table)
    {
        Choose(table);
        Draw();
    }

    /// <param name="table">Null for the recommended one.</param>
    private void Choose(Tournament? table)
    {
        var recommended = CupCards.Recommend(m_Tables);
        (Top, m_FollowsPurse) = (table ?? recommended, table is null || table == recommended);
    }

    private void Draw()
    {
        m_Card?.Destroy();
        m_Card = Top is null ? null : Make(Top);
    }

    /// <summary>Chooses the table at once, since the cards may be drawn again before the card has turned.</summary>
    private void Turn(Tournament table)
    {
        Choose(table);
        m_Card!.Interactable = false;
        m_Card.TweenScale(new Vector2(0, 1), TURN, Ease.InQuad).OnComplete(() =>
        {
            Draw();
            m_Card.Scale = new Vector2(0, 1);
            m_Card.TweenScale(1, TURN, Ease.OutQuad);
        });
    }
}
