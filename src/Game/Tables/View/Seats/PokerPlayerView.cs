using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.ChipStatus;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Leagues;
using Quillfern.Game.Profiles;
using Quillfern.Game.Rings;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables.View;

/// <summary>
/// A player's seat: their face, name and chips, their last move and their time to act. The node's position is the middle of the face.
/// </summary>
public class PokerPlayerView : Node
{
    private const float PANEL_Y = -79, PANEL_DROP = 12;
    private const float PURSE_X = 94;
    private const float RISE = 50;
    private const float FACE = 130, FRAME = 154;

    private static readonly Colour m_FoldedPanel = "#B4BAC4";

    private readonly Node m_Body;
    private readonly Node m_Face;

    /// <summary>The league shield, the ring, the flame and the crown. They lie over the panel, but move with the face.</summary>
    private readonly Node m_Marks = new();
    private readonly Image m_Frame = new("ui/avatar_frame", FRAME);
    private readonly Frame m_Panel = new("ui/seat_panel") { Size = new Vector2(188, 74), Y = PANEL_Y };
    private readonly Image m_Purse = new() { Name = "ChipStatus", Size = new Vector2(40, 0), Position = new Vector2(-PURSE_X, -18) };
    private readonly Label m_Name;
    private readonly Label m_Chips = new("", TextLook.Gold, 24) { Size = new Vector2(166, 30), Y = -18 };

    public PokerPlayerView(PokerPlayerData player)
    {
        Player = player;
        m_Name = new Label(Words.ReformatName(player.UserName), TextLook.Plain, 22) { Size = new Vector2(166, 28), Y = 18 };
        var purse = PurseOf(player);
        m_Face = new Node { new Portrait(player.UserID, player.UserAvatarURL, 114), m_Frame, new ChipStatusBorder(purse, FRAME) };
        m_Panel.Add(m_Name);
        m_Panel.Add(m_Chips);
        m_Panel.Add(m_Purse);
        if (purse is not null) m_Purse.Show(purse.Badge);
        Shield.SetLeague(player.League);
        m_Marks.Add(Shield);
        m_Marks.Add(RingOf(player));
        m_Marks.Add(Status);
        m_Body = new Node { Ring, m_Face, m_Panel, m_Marks, State };
        Add(m_Body);
        Add(new PressArea(OnClick) { Name = "PlayerFace", Size = new Vector2(FACE), ComesLast = true, IsOpen = MayOpen });
        ShowChips(player.UserChips, instant: true);
        Ring.RunsOut += Hurry;
    }

    /// <summary>Makes the picture of the ring that the player wears. It lies on their right shoulder.</summary>
    private static Node RingOf(PokerPlayerData player)
    {
        var place = new Vector2(66, -24);
        if (player.UserID == UserManager.Instance.Information.UserID) return new OwnRing(50) { Position = place };
        var ring = new WornRing(50, player.UserID) { Position = place };
        ring.Show(player.UserRingID, player.UserRingCount);
        return ring;
    }

    /// <summary>
    /// Returns the badge for the player's chips. The local player's badge comes from <see cref="ChipStatusManager"/>, which doesn't change
    /// it while they play.
    /// </summary>
    private static ChipStatusTier? PurseOf(PokerPlayerData player) =>
        player.IsClientUser && ChipStatusManager.Instance.CurrentClientChipStatus is { } own ? own : ChipStatusTier.Of(player.UserChipsOnBank);

    public PokerPlayerData Player { get; }
    public TurnRing Ring { get; } = new();
    public GameStateView State { get; } = new() { Y = 62 };

    public SeatMarks Status { get; } = new();

    /// <summary>The league shield on the player's left shoulder.</summary>
    protected ImageLeagueView Shield { get; } = new(58, showRank: false) { Position = new Vector2(-66, -25) };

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
        Ring.Start(seconds, all);
        m_Panel.TweenY(PANEL_Y - PANEL_DROP, 0.33f, Ease.OutBack).Replacing();
        m_Purse.TweenAlpha(0, 0.2f, Ease.Linear).Replacing();
    }

    public void EndTurn(bool instant)
    {
        Ring.Stop(instant);
        m_Panel.TweenY(PANEL_Y, instant ? 0 : 0.33f, Ease.OutBack).Replacing();
        m_Purse.TweenAlpha(1, instant ? 0 : 0.2f, Ease.Linear).Replacing();
    }

    /// <summary>Makes a player who is out of the hand smaller and grey.</summary>
    public void SetFolded(bool folded, bool instant)
    {
        var seconds = instant ? 0 : 0.33f;
        foreach (var part in (ReadOnlySpan<Node>)[m_Face, m_Marks])
        {
            part.TweenScale(folded ? 0.9f : 1, seconds, Ease.InOutSine).Replacing();
            Tween.To(part, static face => face.Grey, static (face, grey) => face.Grey = grey, folded ? 0.7f : 0, seconds).Replacing();
        }
        m_Purse.Grey = folded ? 0.7f : 0;
        m_Frame.Tint = m_Panel.Tint = folded ? m_FoldedPanel : Colour.White;
        m_Name.Look = folded ? TextLook.Soft : TextLook.Plain;
        m_Chips.Look = folded ? TextLook.Soft : TextLook.Gold;
    }

    protected override void OnCreate()
    {
        Hear(UserEvents.OnNameChanged, FollowName);
        Hear(UserEvents.OnAvatarChanged, FollowFace);
    }

    private void FollowName(long userId, string name)
    {
        if (userId != Player.UserID) return;
        Player.UserName = name;
        m_Name.Text = Words.ReformatName(name);
    }

    /// <summary>Updates the player's data. The portrait updates its picture itself.</summary>
    private void FollowFace(long userId, string picture)
    {
        if (userId == Player.UserID) Player.UserAvatarURL = picture;
    }

    /// <summary>Puts the badge for the player's chips at the end of the name plate where no bets lie.</summary>
    public void PlacePurse(bool onTheRight) => m_Purse.X = onTheRight ? PURSE_X : -PURSE_X;

    /// <summary>Returns whether a press may open a popup. Not in a lesson, where the next explanation would appear behind it.</summary>
    protected static bool MayOpen() => PopupManager.Instance.TableOnScreen is not { IsTutorial: true };

    /// <summary>Opens the profile of the player who sits there.</summary>
    protected virtual void OnClick() => PopupManager.Instance.Show(new PlayerToSee(Player.UserID, PopupManager.Instance.TableOnScreen?.GameId ?? ""));

    /// <summary>Shows the player's new league rank.</summary>
    public virtual void FollowLeague() => Shield.TurnTo(Player.League);

    public void Bounce(float up)
    {
        Tween.Kill(m_Body);
        new Sequence()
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
        if (hurries) m_Face.TweenScale(1.06f, 0.33f, Ease.InOutSine).Repeat(8, Rounds.Yoyo).Replacing();
        else m_Face.TweenScale(1, 0.15f).Replacing();
    }
}
