using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables.View;

/// <summary>
/// A player's seat: their face, name and chips, their last move and their time to act. The node's position is the middle of the face.
/// </summary>
public class PokerPlayerView : Node
{
    private const float PANEL_Y = -79, PANEL_DROP = 12;
    private const float END_X = 94, LEVEL_X = 75, CHIPS_X = 9;
    private const float RISE = 50;

    /// <summary>How much larger face, flame and crown are during the player's turn, and the face while it pulses in the last seconds.</summary>
    private const float IN_TURN = 1.1f, PULSE = 1.15f;
    private const float FACE = 130;

    /// <summary>The size of the frame around the face.</summary>
    public const float FRAME = 154;

    private static readonly Colour m_FoldedPanel = "#B4BAC4";

    /// <summary>The looks of the name. Their letters have the same widths, so that a long name isn't cut in only one of them.</summary>
    private static readonly TextLook m_NameLook = TextLook.Plain with { Face = FontFace.Narrow }, m_FoldedName = TextLook.Soft with { Face = FontFace.Narrow };

    private readonly Node m_Body;
    private readonly Image m_Frame = new("ui/avatar_frame", FRAME);
    private readonly Frame m_Panel = new("ui/seat_panel") { Size = new Vector2(188, 74), Y = PANEL_Y };
    private readonly Label m_Name;
    private readonly Label m_Chips = new("", TextLook.Gold, 24) { Size = new Vector2(124, 30), Y = -18 };
    private bool m_IsInTurn;
    private Tween? m_Bounce;

    public PokerPlayerView(PokerPlayerData player)
    {
        Player = player;
        m_Name = new Label(player.UserName, m_NameLook, 22) { Size = new Vector2(176, 28), Smallest = 16, Y = 18 };
        LevelMark = new LevelMark(38, player.UserLevel) { Y = -17 };
        Face = new Node { Ring, new Portrait(player.UserID, player.UserAvatarURL, 114), m_Frame };
        m_Panel.Add(m_Name);
        m_Panel.Add(m_Chips);
        m_Panel.Add(LevelMark);
        m_Panel.Add(EndOfPlate);
        Marks.Add(Status);
        m_Body = new Node { Face, m_Panel, Marks, State };
        Add(m_Body);
        Add(new PressArea(OnClick) { Name = "PlayerFace", Size = new Vector2(FACE), ComesLast = true, IsOpen = MayOpen });
        PlaceEnd(onTheRight: false);
        ShowChips(player.UserChips, instant: true);
        Ring.RunsOut += Hurry;
        Ring.RanOut += () => EndTurn(instant: false);
    }

    public PokerPlayerData Player { get; }

    /// <summary>Holds the player's face with its frame and <see cref="Ring"/>. They lie under the name plate.</summary>
    public Node Face { get; }

    /// <summary>Holds what lies over the name plate but moves with the face, such as the flame and the crown.</summary>
    public Node Marks { get; } = new();

    /// <summary>Holds a picture at the end of the name plate. During the player's turn it is hidden.</summary>
    public Node EndOfPlate { get; } = new() { Y = -18 };

    /// <summary>The player's level, at the other end of the name plate.</summary>
    public LevelMark LevelMark { get; }

    public TurnRing Ring { get; } = new();
    public GameStateView State { get; } = new() { Y = 62 };

    public SeatMarks Status { get; } = new();

    /// <summary>The chips that are shown, or the number to which the label is counting.</summary>
    public long ChipsShown { get; private set; }

    public void ShowChips(long chips, bool instant)
    {
        if (chips == ChipsShown && !instant) return;
        m_Chips.CurrencyCountTo(ChipsShown, chips, instant ? 0 : 0.6f, Ease.OutQuad);
        ChipsShown = chips;
    }

    /// <inheritdoc cref="TurnRing.Start"/>
    public void StartTurn(float seconds, float all = 0.01f)
    {
        m_IsInTurn = true;
        Grow(IN_TURN, 0.33f);
        Ring.Start(seconds, all);
        m_Panel.TweenY(PANEL_Y - PANEL_DROP, 0.33f, Ease.OutBack).Replacing();
        EndOfPlate.TweenAlpha(0, 0.2f, Ease.Linear).Replacing();
    }

    public void EndTurn(bool instant)
    {
        Ring.Stop(instant);
        if (m_IsInTurn) Grow(1, instant ? 0 : 0.15f);
        m_IsInTurn = false;
        m_Panel.TweenY(PANEL_Y, instant ? 0 : 0.33f, Ease.OutBack).Replacing();
        EndOfPlate.TweenAlpha(1, instant ? 0 : 0.2f, Ease.Linear).Replacing();
    }

    /// <summary>Makes a player who is out of the hand smaller and grey.</summary>
    public void SetFolded(bool folded, bool instant)
    {
        var seconds = instant ? 0 : 0.33f;
        foreach (var part in (ReadOnlySpan<Node>)[Face, Marks])
        {
            part.TweenScale(folded ? 0.9f : 1, seconds, Ease.InOutSine).Replacing();
            Tween.To(part, static face => face.Grey, static (face, grey) => face.Grey = grey, folded ? 0.7f : 0, seconds).Replacing();
        }
        EndOfPlate.Grey = LevelMark.Grey = folded ? 0.7f : 0;
        m_Frame.Tint = m_Panel.Tint = folded ? m_FoldedPanel : Colour.White;
        m_Name.Look = folded ? m_FoldedName : m_NameLook;
        m_Chips.Look = folded ? TextLook.Soft : TextLook.Gold;
    }

    protected override void OnCreate()
    {
        Hear(UserEvents.OnNameChanged, FollowName);
        Hear(UserEvents.OnAvatarChanged, FollowFace);
        Hear(UserEvents.OnOthersLevelChanged, FollowLevel);
    }

    private void FollowName(long userId, string name)
    {
        if (userId != Player.UserID) return;
        Player.UserName = name;
        m_Name.Text = name;
    }

    /// <summary>Updates the player's data. The portrait updates its picture itself.</summary>
    private void FollowFace(long userId, string picture)
    {
        if (userId == Player.UserID) Player.UserAvatarURL = picture;
    }

    private void FollowLevel(long userId, int level)
    {
        if (userId != Player.UserID || level == Player.UserLevel) return;
        Player.UserLevel = level;
        LevelMark.Rise(level);
    }

    /// <summary>Puts <see cref="EndOfPlate"/> at the end where no bets lie, and the level at the other.</summary>
    public void PlaceEnd(bool onTheRight)
    {
        var side = onTheRight ? 1 : -1;
        (EndOfPlate.X, LevelMark.X, m_Chips.X) = (side * END_X, -side * LEVEL_X, side * CHIPS_X);
    }

    /// <summary>Returns whether a press may open a popup. Not in a lesson, where the next explanation would appear behind it.</summary>
    public static bool MayOpen() => PopupManager.Instance.TableOnScreen is not { IsTutorial: true };

    private void OnClick() => HUDEvents.OnFacePressed.Raise(Player.UserID, PopupManager.Instance.TableOnScreen?.GameId ?? "");

    public void Bounce(float up)
    {
        m_Bounce?.Kill();
        m_Bounce = new Sequence()
            .Append(m_Body.TweenScale(up, 1 / 15f, Ease.InOutCubic))
            .Append(m_Body.TweenScale(0.98f, 1 / 6f, Ease.InOutCubic))
            .Append(m_Body.TweenScale(1, 0.1f, Ease.InOutCubic))
            .Of(m_Body);
    }

    public void Appear(bool instant)
    {
        if (instant) return;
        (m_Body.Y, m_Body.Alpha) = (RISE, 0);
        m_Body.TweenY(0, 0.5f, Ease.OutExpo);
        m_Body.TweenAlpha(1, 0.2f, Ease.Linear);
    }

    /// <summary>Plays how the player leaves, and destroys the seat.</summary>
    public void Disappear(bool instant)
    {
        if (instant)
        {
            Destroy();
            return;
        }
        m_Body.TweenAlpha(0, 0.2f, Ease.Linear).Delay(0.3f);
        m_Body.TweenY(RISE, 0.5f, Ease.InExpo).OnComplete(Destroy);
    }

    /// <summary>Lets the player's face pulse like a heartbeat when their time runs out.</summary>
    private void Hurry(bool hurries)
    {
        if (hurries) Face.TweenScale(PULSE, 0.33f, Ease.InOutSine).Repeat(8, Rounds.Yoyo).Replacing();
    }

    private void Grow(float scale, float seconds)
    {
        foreach (var part in (ReadOnlySpan<Node>)[Face, Status]) part.TweenScale(scale, seconds, Ease.OutBack).Replacing();
    }
}
