using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>
/// The panel of a small game at the left edge. It is as high as the window allows and covers half of the table, where the player can go on
/// playing. Its wooden frame is visible between the panel and the table and, at a table in tall windows, below the panel. The panel closes
/// when the player's turn begins or the table shows something important.
/// </summary>
public sealed class SidePanel : Node, IUpdate
{
    public const float WIDTH = 880;
    private const float POST = 24, OUTSIDE = 60;

    /// <summary>
    /// Above the scenery, its own reflection fills the rest of the height. The reflection is stretched by this factor, so that the ground
    /// doesn't appear again at the top.
    /// </summary>
    private const float UPPER_STRETCH = 1.5f;

    private const float SLIDE_SECONDS = 0.33f, FADE_SECONDS = 0.2f;

    /// <summary>The distance that the panel slides, including its post and shadow.</summary>
    private const float AWAY = WIDTH + 126.5f;

    private readonly Action m_Close;
    private readonly Frame m_Frame = new("ui/frame_popup");
    private bool m_WasAsked;

    /// <summary>The banner of a win; null if none is shown.</summary>
    private Node? m_Win;

    /// <summary>The table beside the panel, which moves aside. Null if the table doesn't move, as in a cup.</summary>
    private TableView? m_Table;

    /// <param name="scenery">The background picture. It is as wide as the panel and 1440 high, for tall windows.</param>
    /// <param name="close">The action of the cross.</param>
    /// <param name="explain">The action of the question mark.</param>
    public SidePanel(string scenery, Action close, Action explain)
    {
        (m_Close, Anchor) = (close, Anchors.BottomLeft);
        Add(new Blocker());
        Add(m_Frame);
        // Windows in portrait are even higher than the picture, so the picture's reflection continues it upwards.
        var picture = new Image(scenery) { Anchor = Anchors.Bottom };
        Inside.Add(new Image(scenery)
        { Anchor = Anchors.Bottom, Y = (1 + UPPER_STRETCH) * picture.PreferredSize.Y - 2, Scale = new Vector2(1, -UPPER_STRETCH) });
        Inside.Add(picture);
        Add(Inside);
        Add(new RoundButton("ui/btn_round_blue", "icons/help", explain, 96)
        { Name = "SideGameHelp", Anchor = Anchors.TopRight, Position = new Vector2(-124, -12) });
        Add(new CloseButton(close, 96)
        { Name = "CloseSideGame", Anchor = Anchors.TopRight, Position = new Vector2(-28, -12) });
    }

    /// <summary>The content of the game, which is clipped at the post.</summary>
    public Node Inside { get; } = new() { Clips = true };

    private static bool IsAsked => PopupManager.Instance.TableOnScreen is { WaitsForPlayer: true };

    /// <summary>
    /// Opens the rules for a player who sees the game for the first time, as soon as Mr Halvestra has finished his greeting and it isn't
    /// the player's turn.
    /// </summary>
    public void ExplainFirst(Action explain)
    {
        Run(Wait());

        IEnumerator Wait()
        {
            yield return new Seconds(SLIDE_SECONDS);
            yield return new Until(static () => !PopupManager.Instance.IsPopupOpen<TipPopup>() && Attention.IsFreeFor(Unasked.Introduction));
            // The panel may have closed together with the greeting, and is still fading out.
            if (!AnswersInput) yield break;
            explain();
        }
    }

    /// <summary>Shows a banner with a win above the game until <see cref="HideWin"/> is called.</summary>
    /// <param name="y">The banner's height above the lower edge.</param>
    public void ShowWin(Reward won, float y, float scale = 0.66f)
    {
        m_Win = new Node { Anchor = Anchors.Bottom, Y = y, Scale = new Vector2(scale), Content = { new WinBanner(won, waits: false) } };
        Inside.Add(m_Win);
    }

    /// <summary>Lets the banner of the last win fade, if it is still there.</summary>
    public void HideWin()
    {
        if (m_Win is not { } banner) return;
        m_Win = null;
        banner.TweenAlpha(0, FADE_SECONDS).OnComplete(banner.Destroy);
    }

    /// <summary>Lets the panel slide away while it fades out.</summary>
    public void SlideOut() => this.TweenX(-AWAY, SLIDE_SECONDS, Ease.OutExpo).Replacing();

    public void Update()
    {
        var wasAsked = m_WasAsked;
        m_WasAsked = IsAsked;
        if (m_WasAsked && !wasAsked) m_Close();
        Stand();
        MoveTable();
    }

    protected override void OnEnable() => Hear(PopupEvents.OnPopupOpened, GiveWay);

    protected override void OnStart()
    {
        m_WasAsked = IsAsked;
        Stand();
        X = -AWAY;
        this.TweenX(0, SLIDE_SECONDS, Ease.OutExpo);
    }

    /// <summary>Moves the table on the screen aside. That may be another one by now, since some games stay open when a table opens.</summary>
    private void MoveTable()
    {
        if (m_Table is { IsDestroyed: false, IsInSight: true }) return;
        if (m_Table is { IsDestroyed: false }) m_Table.StepAside(false);
        m_Table = PopupManager.Instance.TableOnScreen is { IsCashGame: true }
            ? Stage.Current.Root.Find<TableView>().FirstOrDefault(static table => table.IsInSight) : null;
        m_Table?.StepAside(true);
    }

    /// <summary>
    /// Fits the panel into the window. In tall windows the player's buttons take the whole lower edge of a table, so the panel stands above
    /// them and is smaller if necessary.
    /// </summary>
    private void Stand()
    {
        var foot = WindowShape.IsTall && PopupManager.Instance.TableOnScreen is not null ? TableLayout.TALL_BAR : 0;
        var room = Stage.Current.Screen.Canvas.Y - foot;
        var scale = Math.Min(1, room / Screen.Design.Y);
        (Y, Scale, Size) = (foot, new Vector2(scale), new Vector2(WIDTH, room / scale));
        m_Frame.Stretch = new Edges(-OUTSIDE, -OUTSIDE, 0, foot > 0 ? 0 : -OUTSIDE);
        Inside.Stretch = new Edges(0, 0, POST, foot > 0 ? POST : 0);
    }

    /// <summary>
    /// Closes the panel when the table itself opens a popup, such as the result of a cup or the question whether to buy chips again. The
    /// panel would cover a part of such a popup.
    /// </summary>
    private void GiveWay(BasePopup opened)
    {
        if (opened is { Dims: > 0, IsAtTable: true, IsOnScreen: true }) m_Close();
    }

    protected override void OnDestroy()
    {
        if (m_Table is { IsDestroyed: false }) m_Table.StepAside(false);
    }
}
