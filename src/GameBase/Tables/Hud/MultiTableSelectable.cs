using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// The tile of an open table. It calls for attention when the player has to act at the table, but the table isn't on the screen or its
/// controls are covered. A press shows the table and uncovers its controls.
/// </summary>
public abstract class MultiTableSelectable : Pressable
{
    /// <summary>The size of a tile that calls the player.</summary>
    public const float WIDEST = 144, HIGHEST = 152;

    /// <summary>The diameter of the clock.</summary>
    private const float CLOCK = 84;

    /// <summary>How far the pointer may move after a press on the tile before the other tiles take its room.</summary>
    private const float REST = 40;

    private static readonly Vector2 m_Normal = new(112, 116), m_Calling = new(WIDEST, HIGHEST);

    private readonly BaseGame m_Game;
    private readonly Loader m_Loader = new(56);
    private readonly Tag m_Tag = new();
    private readonly TurnRing m_Ring = new();
    private readonly Label m_Seconds = new("", TextLook.Light, 30);
    private readonly Node m_Clock;
    private bool m_HasCalled;

    /// <summary>Where the player has pressed the calling tile. Null once the pointer has moved on.</summary>
    private Vector2? m_PressedAt;

    protected MultiTableSelectable(BaseGame game)
    {
        (m_Game, Name, Size) = (game, "Table " + game.GameId, m_Normal);
        m_Clock = new Node { Anchor = Anchors.Bottom, Y = 4, Content = { new Node { Scale = new Vector2(CLOCK / 184f), Content = { m_Ring } }, m_Seconds } };
        Add(Picture, m_Loader, m_Tag, m_Clock);
        Hear(game.Table.Events.OnUsersUpdated, Refresh);
        Hear(game.Table.Events.OnTurnBegan, ShowTurn);
        Hear(game.Table.Events.OnTurnOver, ShowTurn);
    }

    /// <summary>Raised when the tile changes its size, or starts or stops calling.</summary>
    public event Action? Changed;

    public bool IsSelected
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>The factor by which the tile is drawn larger than designed.</summary>
    public float Grown { get; set; } = 1;

    /// <summary>Whether there is no room for a tile to grow when it calls.</summary>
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

    /// <summary>Whether the player has to act at this table and can't reach the controls for it.</summary>
    public bool IsCalling => (!IsSelected || IsCovered) && (m_Ring.Active || IsAskingForChips);

    /// <summary>
    /// Whether the tile needs the room of a calling one. It keeps that room after the press that has answered it, so that no other tile moves
    /// under the resting pointer.
    /// </summary>
    public bool NeedsRoom => IsCalling || m_PressedAt is not null;

    /// <summary>
    /// Whether something covers the controls of the table on the screen. Always false in lessons, where nobody is in a hurry.
    /// </summary>
    private bool IsCovered
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Refresh();
        }
    }

    /// <summary>Holds what the player has at this table, such as their cards.</summary>
    protected Node Picture { get; } = new();

    protected bool IsLarge => IsCalling && !IsTight;

    /// <summary>Whether the tile shows the player's time even while they can see it at the table itself.</summary>
    protected virtual bool KeepsClock => false;

    /// <summary>Whether the player has to buy in again.</summary>
    protected virtual bool IsAskingForChips => false;

    /// <summary>The key and the colour of the word on the tile while it doesn't call the player. Null if there is no word.</summary>
    protected virtual (string Key, Colour Colour)? Word => null;

    public override void Update()
    {
        base.Update();
        if (m_Ring.Active) m_Seconds.Text = ((int)MathF.Ceiling(m_Ring.Left)).ToString(CultureInfo.InvariantCulture);
        if (m_Ring is { Active: true, Left: <= 0 }) ShowTurn();
        IsCovered = IsSelected && m_Ring.Active && !m_Game.Tournament.IsTutorial && PopupManager.Instance.IsTableCovered;
        if (m_PressedAt is { } place && Vector2.Distance(place, Stage.Current.Pointer.Place) > REST)
        {
            m_PressedAt = null;
            Changed.Raise();
        }
        // Tab then reaches the tile right after the answers at the table on the screen. The controls of an open window come before it.
        TakesFocusFirst = IsCalling && !PopupManager.Instance.IsTableCovered;
        Scale = new Vector2(IsCalling ? Grown * (1.02f - 0.02f * MathF.Cos((float)(Stage.Current.Time.Real % 1) * MathF.Tau)) : Grown);
    }

    /// <summary>The clock hangs over the lower edge of the tile, and can be pressed there, too.</summary>
    public override bool Covers(Vector2 local) => base.Covers(local)
        || m_Clock.Active && Vector2.Distance(local, new Vector2(Box.Centre.X, Box.Bottom + m_Clock.Y)) < CLOCK / 2 * m_Clock.Scale.Y;

    /// <summary>Lets the tile fade away, since its table has closed.</summary>
    internal void Leave()
    {
        Interactable = false;
        m_Ring.Stop(instant: true);
        Refresh();
        this.TweenAlpha(0, MultiTableSelector.MAKE_ROOM, Ease.Linear).Replacing().OnComplete(Destroy);
    }

    protected override void OnPress()
    {
        var isCalling = IsCalling;
        if (isCalling) m_PressedAt = Stage.Current.Pointer.Place;
        GamesController.Instance.ActivateView(m_Game);
        if (isCalling) PopupManager.Instance.UncoverTable();
        // The next Tab then reaches the first answer at the table.
        Stage.Current.Keyboard.Focus(null);
    }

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

    /// <summary>Called when the player's turn begins or ends, or when they go away or come back during it.</summary>
    protected void ShowTurn()
    {
        if (m_Game.Table is { IsUserToAct: true, TurnEndsAt: { } end })
            m_Ring.Start((float)(end - Stage.Current.Time.Real), m_Game.Tournament.Template.UserDecisionTime);
        else m_Ring.Stop(instant: true);
        Refresh();
    }

    protected void Refresh()
    {
        if (IsDestroyed) return;
        Layer = IsCalling ? UiLayers.Calls : IsSelected ? null : UiLayers.OtherTables;
        m_Loader.Active = m_Game.Table is { IsReady: false } or { Seats.User: null };
        ShowClock(m_Ring.Active && (IsCalling || KeepsClock));
        (m_Clock.Y, m_Clock.Scale) = IsLarge ? (4, Vector2.One) : (16, new Vector2(0.85f));
        ShowPicture();
        ShowTag();
        var size = IsLarge ? m_Calling : m_Normal;
        if (size == Size && IsCalling == m_HasCalled) return;
        (Size, m_HasCalled) = (size, IsCalling);
        Changed.Raise();
    }

    /// <summary>Updates <see cref="Picture"/>. Called whenever the tile is refreshed.</summary>
    protected abstract void ShowPicture();

    private void ShowClock(bool isShown)
    {
        if (isShown == m_Clock.Active) return;
        m_Clock.Active = isShown;
        m_Clock.Alpha = 0;
        m_Clock.TweenAlpha(1, 0.1f, Ease.Linear).Delay(MultiTableSelector.MAKE_ROOM).Replacing();
    }

    private void ShowTag()
    {
        // The end of a table is shown only while the player is looking at another table.
        (string, Colour)? said = m_Game.IsFinished ? IsSelected ? null : ("TABLE_OVER", "#FFC86B") : Word;
        // In a tight row the clock alone says that it's the player's turn.
        m_Tag.Active = IsCalling ? !IsTight || IsAskingForChips : said is not null;
        (m_Tag.Anchor, m_Tag.Pivot) = (IsLarge ? Anchors.Top : Anchors.Bottom, Anchors.Centre);
        m_Tag.Y = IsLarge ? 0 : IsTight ? 18 : 4;
        // Tiles in a row stand so close that longer words would cover each other.
        m_Tag.Widest = IsTight ? m_Normal.X + 12 : float.MaxValue;
        if (IsCalling) m_Tag.Show(IsAskingForChips ? "BUY_IN" : "YOUR_TURN", "#FFC86B");
        else if (said is var (key, colour)) m_Tag.Show(key, colour);
    }
}
