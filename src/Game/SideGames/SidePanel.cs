using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Hints;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>
/// A small game at the left edge, as high as the window leaves room, so that the table beside it can be played on. Of the wooden frame only
/// what lies beside the table is in sight. It lies over half of the cloth, and goes when the player's turn begins or
/// the table has something to tell.
/// </summary>
public sealed class SidePanel : Node, IUpdate
{
    public const float WIDTH = 880;
    private const float POST = 24, OUTSIDE = 60;

    /// <summary>How much higher the scenery's second half is: as its reflection it would come to the ground again.</summary>
    private const float UPPER_STRETCH = 1.5f;

    private const float SLIDE_SECONDS = 0.33f;

    /// <summary>The panel slides in with its post and shadow.</summary>
    private const float AWAY = WIDTH + 126.5f;

    private readonly Action m_Close, m_Explain;
    private readonly Frame m_Frame = new("ui/frame_popup");
    private bool m_WasAsked;

    /// <summary>The table beside it. One with a cup stays where its signs are.</summary>
    private TableView? m_Table;

    /// <param name="scenery">Covers the panel; as wide as it and 1440 high, for tall windows.</param>
    /// <param name="close">What the cross does.</param>
    /// <param name="explain">What the question mark does.</param>
    public SidePanel(string scenery, Action close, Action explain)
    {
        (m_Close, m_Explain) = (close, explain);
        Anchor = Anchors.BottomLeft;
        Add(new Blocker());
        Add(m_Frame);
        // Windows in portrait are higher still: there it goes on as it came.
        var picture = new Image(scenery) { Anchor = Anchors.Bottom };
        Inside.Add(new Image(scenery)
        { Anchor = Anchors.Bottom, Y = (1 + UPPER_STRETCH) * picture.PreferredSize.Y - 2, Scale = new Vector2(1, -UPPER_STRETCH) });
        Inside.Add(picture);
        Add(Inside);
        Add(new RoundButton("ui/btn_round_blue", "icons/help", explain, 96)
        { Name = "SideGameHelp", Anchor = Anchors.TopRight, Position = new Vector2(-124, -12) });
        Add(new RoundButton("ui/btn_round_red", "icons/close", close, 96)
        { Name = "CloseSideGame", Anchor = Anchors.TopRight, Position = new Vector2(-28, -12) });
    }

    /// <summary>What belongs to the game; cut off at the post.</summary>
    public Node Inside { get; } = new() { Clips = true };

    private static bool IsAsked => PopupManager.Instance.TableOnScreen is { WaitsForPlayer: true };

    /// <summary>Who is here for the first time reads the rules without asking for them, as soon as Mr Halvestra has greeted him.</summary>
    /// <param name="told">Called when he sees them.</param>
    public void ExplainFirst(Action told)
    {
        Run(Wait());

        IEnumerator Wait()
        {
            yield return new Seconds(SLIDE_SECONDS);
            yield return new Until(static () => !PopupManager.Instance.IsPopupOpen<TipPopup>() && !IsAsked);
            told();
            m_Explain();
        }
    }

    /// <summary>Lays a banner with a win over the game, for whoever shows it to take away again.</summary>
    /// <param name="y">Counted from the foot.</param>
    public Node ShowWin(Reward won, float y, float scale = 0.66f)
    {
        var banner = new Node { Anchor = Anchors.Bottom, Y = y, Scale = new Vector2(scale), Content = { new WinBanner(won, waits: false) } };
        Inside.Add(banner);
        return banner;
    }

    public void Update()
    {
        var wasAsked = m_WasAsked;
        m_WasAsked = IsAsked;
        if (m_WasAsked && !wasAsked) m_Close();
        Stand();
    }

    protected override void OnEnable() => Hear(PopupEvents.OnPopupOpened, GiveWay);

    protected override void OnStart()
    {
        m_WasAsked = IsAsked;
        Stand();
        X = -AWAY;
        this.TweenX(0, SLIDE_SECONDS, Ease.OutExpo);
        if (PopupManager.Instance.TableOnScreen is not { IsCashGame: true }) return;
        m_Table = Stage.Current.Root.Find<TableView>().FirstOrDefault(static table => table.IsInSight);
        m_Table?.StepAside(true);
    }

    /// <summary>In tall windows a table's answers take the whole lower edge: there the panel stands on them, and is smaller if it has to be.</summary>
    private void Stand()
    {
        var foot = WindowShape.IsTall && PopupManager.Instance.TableOnScreen is not null ? TableLayout.TALL_BAR : 0;
        var room = Stage.Current.Screen.Canvas.Y - foot;
        var scale = Math.Min(1, room / Screen.Design.Y);
        (Y, Scale, Size) = (foot, new Vector2(scale), new Vector2(WIDTH, room / scale));
        m_Frame.Stretch = new Edges(-OUTSIDE, -OUTSIDE, 0, foot > 0 ? 0 : -OUTSIDE);
        Inside.Stretch = new Edges(0, 0, POST, foot > 0 ? POST : 0);
    }

    /// <summary>What the table itself shows, such as a place in a cup or the window for buying again, can't be read beside the panel.</summary>
    private void GiveWay(BasePopup opened)
    {
        if (opened is { Dims: > 0, ParentPopupManager: PokerPopupManager { IsOnScreen: true } }) m_Close();
    }

    protected override void OnDestroy()
    {
        if (m_Table is { IsDestroyed: false }) m_Table.StepAside(false);
    }
}
