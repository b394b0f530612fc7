using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Pages side by side, each as large as the view. After a drag the view moves to the nearest page. After a quick, short swipe it moves to
/// the next page in the direction of the swipe.
/// </summary>
public sealed class SnappingScrollRect : Node, IUpdate, IKeepsState
{
    private const float FAST_SWIPE_THRESHOLD_TIME = 0.3f;
    private const float FAST_SWIPE_THRESHOLD_DISTANCE = 100;
    private const float FAST_SWIPE_THRESHOLD_MAX_LIMIT = 1080;
    private const float DECELERATION_RATE = 12.5f;

    // Tab doesn't turn the pages, since the player might lose the page they are reading. There are buttons for that.
    private readonly ScrollView m_View = new(isHorizontal: true, isVertical: false)
    {
        Stretch = 0,
        HasInertia = false,
        FollowsFocus = false,
        FollowsWheel = false,
    };
    private readonly Row m_Pages = new();
    private bool m_Dragging;
    private float m_StartPosition;
    private double m_TimeStamp;

    public SnappingScrollRect(Vector2 size, float spacing = 0)
    {
        Size = size;
        m_Pages.Spacing = spacing;
        m_View.Content.Add(m_Pages);
        m_View.AddComponent(new Swipes(this));
        Add(m_View);
    }

    /// <summary>The pages. Each gets the size of the view.</summary>
    public override Node Content => m_Pages;

    public int PageCount => m_Pages.Children.Count;

    /// <summary>The index of the page that is shown, or to which the view is moving.</summary>
    public int CurrentPage { get; private set; }
    public event Action<int>? OnCurrentPageChanged;

    /// <summary>The index of the page that is nearest to the middle while the player drags. Otherwise the same as <see cref="CurrentPage"/>.</summary>
    public int CentralizedPage
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            OnCentralizedPageChanged.Raise(value);
        }
    }

    public event Action<int>? OnCentralizedPageChanged;

    private float PageStep => Extent.X + m_Pages.Spacing;

    private int NearestPage => Math.Clamp((int)MathF.Ceiling(m_View.Offset.X / PageStep - 0.5f), 0, Math.Max(0, PageCount - 1));

    /// <summary>Shows a page without animation.</summary>
    public void SetToPage(int pageIndex)
    {
        LerpToPage(pageIndex);
        m_View.Offset = new Vector2(CurrentPage * PageStep, 0);
    }

    /// <summary>Moves to a page. If the index is too low or too high, moves to the first or the last page.</summary>
    public void LerpToPage(int pageIndex)
    {
        pageIndex = Math.Clamp(pageIndex, 0, Math.Max(0, PageCount - 1));
        var isNew = pageIndex != CurrentPage;
        CentralizedPage = CurrentPage = pageIndex;
        if (isNew) OnCurrentPageChanged.Raise(pageIndex);
    }

    void IKeepsState.Succeed(Node before) => SetToPage(((SnappingScrollRect)before).CurrentPage);

    public void LerpToNextPage() => LerpToPage(CurrentPage + 1);
    public void LerpToPreviousPage() => LerpToPage(CurrentPage - 1);

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        m_View.CanDrag = PageCount > 1;
        foreach (var page in m_Pages.Children) page.Size = Extent;
    }

    public void Update()
    {
        if (m_Dragging)
        {
            CentralizedPage = NearestPage;
            return;
        }
        var left = CurrentPage * PageStep - m_View.Offset.X;
        if (left == 0) return;
        var part = Math.Min(Stage.Current.Time.RealDelta * DECELERATION_RATE, 1);
        m_View.Offset += new Vector2(MathF.Abs(left) < 0.5f ? left : left * part, 0);
    }

    private void BeginDrag()
    {
        m_Dragging = true;
        m_StartPosition = m_View.Offset.X;
        m_TimeStamp = Stage.Current.Time.Real;
    }

    private void EndDrag()
    {
        m_Dragging = false;
        var moved = m_View.Offset.X - m_StartPosition;
        var isFast = Stage.Current.Time.Real - m_TimeStamp < FAST_SWIPE_THRESHOLD_TIME
            && MathF.Abs(moved) is > FAST_SWIPE_THRESHOLD_DISTANCE and < FAST_SWIPE_THRESHOLD_MAX_LIMIT;
        LerpToPage(isFast ? CurrentPage + Math.Sign(moved) : NearestPage);
    }

    /// <summary>
    /// Tells the pages when a drag begins and ends, while the scroll view itself follows the pointer. Turns one page for each flick of the
    /// wheel or trackpad, which may send many notches.
    /// </summary>
    private sealed class Swipes(SnappingScrollRect pages) : Component, IDrag, IWheel
    {
        private readonly NotchCounter m_Notches = new();

        bool IDrag.Takes(in PointerEvent start) => false;
        void IDrag.BeginDrag(in PointerEvent at) => pages.BeginDrag();
        void IDrag.EndDrag(in PointerEvent at) => pages.EndDrag();

        void IWheel.Wheel(in PointerEvent at)
        {
            // Only the first notch of a flick turns a page. Before it, both numbers are 0.
            var notches = m_Notches.Add(at);
            if (notches == m_Notches.Count) pages.LerpToPage(pages.CurrentPage + Math.Sign(notches));
        }
    }
}

/// <summary>
/// Arrows to the previous and next page, hidden at the ends, with a dot for each page between them and a star for the last one. They follow
/// the pages during a drag, too.
/// </summary>
public sealed class PageNavigator : Node
{
    private const float DOT = 18, DOT_NOW = 26, STAR = 30, STAR_NOW = 38;

    private static readonly Colour m_Quiet = "#B8935F", m_Now = "#F2662B";

    private readonly SnappingScrollRect m_Pages;
    private readonly Row m_Dots = new() { Spacing = 14 };
    private readonly Button m_Previous;
    private readonly Button m_Next;

    public PageNavigator(SnappingScrollRect pages, float width)
    {
        m_Pages = pages;
        Size = new Vector2(width, 84);
        m_Previous = new RoundButton("ui/btn_round_blue", "icons/back", pages.LerpToPreviousPage, 84) { Name = "PreviousPage", X = -width / 2 + 42 };
        m_Next = new RoundButton("ui/btn_round_blue", "icons/back", pages.LerpToNextPage, 84) { Name = "NextPage", X = width / 2 - 42 };
        foreach (var arrow in m_Next.Find<Image>()) arrow.Scale = new Vector2(-1, 1);
        Add(m_Dots);
        Add(m_Previous);
        Add(m_Next);
    }

    protected override void OnEnable()
    {
        m_Pages.OnCentralizedPageChanged += Show;
        Show(m_Pages.CentralizedPage);
    }

    protected override void OnDisable() => m_Pages.OnCentralizedPageChanged -= Show;

    private void Show(int page)
    {
        while (m_Dots.Children.Count < m_Pages.PageCount) m_Dots.Add(new Image("ui/dot"));
        for (var i = 0; i < m_Dots.Children.Count; i++)
        {
            var (dot, isNow) = ((Image)m_Dots.Children[i], i == page);
            var isLast = i == m_Dots.Children.Count - 1;
            dot.Show(!isLast ? "ui/dot" : isNow ? "ui/star_on" : "ui/star_off");
            dot.Size = new Vector2(isLast ? isNow ? STAR_NOW : STAR : isNow ? DOT_NOW : DOT);
            dot.Tint = isLast ? Colour.White : isNow ? m_Now : m_Quiet;
        }
        m_Previous.Active = page > 0;
        m_Next.Active = page < m_Pages.PageCount - 1;
    }
}
