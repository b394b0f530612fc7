using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// The small picture of an open table: the player's cards there, and a call when it is his turn at a table that he doesn't see. A press
/// brings the table onto the screen.
/// </summary>
public sealed class MultiTableSelectable : Pressable
{
    private const float FADED = 0.45f;

    private static readonly Vector2 m_Normal = new(112, 116), m_Calling = new(144, 152);

    private readonly PokerTable m_Table;
    private readonly Action m_Press;
    private readonly Node m_Cards = new();
    private readonly Loader m_Loader = new(56);
    private readonly Label m_Waiting = new("", TextLook.Light, 26);
    private readonly Tag m_Tag = new();
    private readonly TurnRing m_Ring = new();
    private readonly Label m_Seconds = new("", TextLook.Light, 30);
    private readonly Node m_Clock;

    /// <summary>The player has his cards: from when they lie before him until they are taken away.</summary>
    private bool m_IsDealt;
    private bool m_HasWon;

    public MultiTableSelectable(PokerGame game, Action press)
    {
        (m_Table, m_Press, Name, Size) = (game.Table, press, "Table " + game.GameId, m_Normal);
        m_Clock = new Node { Anchor = Anchors.Bottom, Y = 4, Content = { new Node { Scale = new Vector2(84 / 184f), Content = { m_Ring } }, m_Seconds } };
        foreach (var part in (Node[])[m_Cards, m_Loader, m_Waiting, m_Tag, m_Clock]) Add(part);
        Subscribe(game.Events);
        Refresh();
    }

    /// <summary>The tile has become larger or smaller.</summary>
    public event Action? Resized;

    public bool IsSelected
    {
        get;
        set
        {
            field = value;
            Layer = value ? null : UiLayers.OtherTables;
            Refresh();
        }
    }

    /// <summary>How much larger than in the design it is drawn.</summary>
    public float Grown { get; set; } = 1;

    /// <summary>There is no room for a tile to grow when it calls.</summary>
    public bool IsTight
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Refresh();
        }
    }

    /// <summary>The player has to act or to buy in again at this table, and sees another one.</summary>
    public bool IsCalling => !IsSelected && (m_Ring.Active || IsRebuying);

    private bool IsLarge => IsCalling && !IsTight;
    private bool IsRebuying => m_Table.Seats.User is { IsRebuying: true };

    public override void Update()
    {
        base.Update();
        if (m_Ring.Active) m_Seconds.Text = MathF.Ceiling(m_Ring.Left).ToString(CultureInfo.InvariantCulture);
        if (m_Ring is { Active: true, Left: <= 0 }) EndTurn();
        Scale = new Vector2(IsCalling ? Grown * (1.02f - 0.02f * MathF.Cos((float)(Stage.Current.Time.Real % 1) * MathF.Tau)) : Grown);
    }

    protected override void OnPress() => m_Press();

    protected override void Draw(Painter painter)
    {
        if (IsCalling)
        {
            painter.Light = true;
            painter.Draw(Stage.Current.Host.Pictures["fx/glow"], Box.Grown(96), "#FF7A3A80");
            painter.Light = false;
        }
        var frame = IsCalling ? "ui/frame_panel_call" : IsSelected ? "ui/frame_panel_now" : "ui/frame_panel";
        painter.DrawNine(Stage.Current.Host.Pictures[frame], Box, Colour.White);
    }

    private void Subscribe(PokerEvents events)
    {
        events.OnUsersUpdated += Refresh;
        events.OnInitRoom += (_, room) =>
        {
            m_IsDealt = true;
            StartTurn(room.turnData);
        };
        events.OnDealCards += (step, _) => step.WhenOver(() => SetDealt(true));
        events.OnTurnStart += (_, turn, _) => StartTurn(turn);
        events.OnMove += (_, _, _) => EndTurn();
        events.OnHideTimer += EndTurn;
        events.OnRebuyOffered += _ => Refresh();
        events.OnRebuyActivated += (_, _) => Refresh();
        events.OnPlayerIsAway += (_, _) => Refresh();
        events.OnPlayerIsBack += _ => Refresh();
        events.OnNewHandStarted += (_, _) => End(hasWon: false);
        events.OnDevideWin += (step, division) =>
        {
            End(division.Winners.Any(static winner => winner.Player is { IsClientUser: true }));
            step.WhenOver(() => SetDealt(false));
        };
    }

    private void SetDealt(bool isDealt)
    {
        m_IsDealt = isDealt;
        if (!IsDestroyed) Refresh();
    }

    private void StartTurn(PokerTurnStartData? turn)
    {
        if (turn is not null && turn.ServerSeatIndex == m_Table.Seats.UserSeat && m_Table.Seats.User is { IsAway: false }) m_Ring.Start(turn.TurnTime);
        else m_Ring.Stop(instant: true);
        Refresh();
    }

    private void EndTurn()
    {
        m_Ring.Stop(instant: true);
        Refresh();
    }

    private void End(bool hasWon)
    {
        m_HasWon = hasWon;
        EndTurn();
    }

    private void Refresh()
    {
        var user = m_Table.Seats.User;
        var isAlone = user is not null && m_Table.Seats.Players.Count < m_Table.Tournament.Template.MinPlayersRequired;
        m_Loader.Active = user is null;
        m_Waiting.Active = isAlone;
        m_Waiting.Text = $"{m_Table.Seats.Players.Count} / {m_Table.Seats.Size}";
        m_Cards.Active = user is not null && !isAlone;
        m_Clock.Active = IsCalling && m_Ring.Active;
        (m_Clock.Y, m_Clock.Scale) = IsTight ? (16, new Vector2(0.85f)) : (4, Vector2.One);
        ShowCards(user);
        ShowTag(user);
        var size = IsLarge ? m_Calling : m_Normal;
        if (size == Size) return;
        Size = size;
        Resized?.Invoke();
    }

    private void ShowCards(PokerPlayerData? user)
    {
        foreach (var old in m_Cards.Children.ToArray()) old.DestroyNow();
        var cards = m_IsDealt && user is not null ? user.UserCards : [];
        var isIn = m_IsDealt && user is { HasCards: true };
        var (width, apart, turn) = IsLarge ? (64, 24, 7) : (50, 19, isIn ? 7 : 3);
        for (var i = 0; i < 2; i++)
        {
            var picture = i < cards.Count ? PokerCardView.PictureOf(cards[i]) : null;
            m_Cards.Add(new Image(picture ?? "cards/back_blue", width) { X = i == 0 ? -apart : apart, Rotation = i == 0 ? turn : -turn });
        }
        m_Cards.Alpha = isIn ? 1 : FADED;
    }

    private void ShowTag(PokerPlayerData? user)
    {
        // Where it is tight the clock says enough.
        m_Tag.Active = IsCalling ? !IsTight || IsRebuying : user is { IsAway: true } || m_HasWon && !IsSelected;
        (m_Tag.Anchor, m_Tag.Pivot) = (IsLarge ? Anchors.Top : Anchors.Bottom, Anchors.Centre);
        m_Tag.Y = IsLarge ? 0 : IsTight ? 18 : 4;
        if (IsCalling) m_Tag.Show(IsRebuying ? "BUY_IN" : "YOUR_TURN", "#FFC86B");
        else if (user is { IsAway: true }) m_Tag.Show("AWAY", "#9AA3B0");
        else m_Tag.Show("WINNER", "#FFD04F");
    }
}
