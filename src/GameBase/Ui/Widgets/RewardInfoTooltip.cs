using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Lists the contents of an offer. The tooltip appears beside the element that the player has pressed, on the side towards the middle of
/// the parent node, and stays within the parent's height. A press anywhere else, or Escape, closes it.
/// </summary>
public sealed class RewardInfoTooltip : Node, IUpdate
{
    private const float TOOLTIP_SCREEN_SPACE_MARGIN_TOP = 15;
    private const float TOOLTIP_SCREEN_SPACE_MARGIN_BOTTOM = 50;
    private const float TOOLTIP_SCREEN_SPACE_OFFSET_X = 320;
    private const float WIDTH = 520;

    private readonly Node m_Paper = new() { Name = "Paper" };
    private Image m_Tail = new();
    private Func<Vector2> m_Target = static () => default;
    private IDisposable? m_Escape;

    public RewardInfoTooltip()
    {
        Stretch = 0;
        Active = false;
        Add(new Blocker(pressed: Hide));
        Add(m_Paper);
    }

    /// <summary>
    /// Moves the tooltip together with the element that it explains. That element may move when the size of the window changes.
    /// </summary>
    public void Update() => Place();

    /// <param name="target">Returns the position of the element that is explained, in canvas units.</param>
    /// <param name="rows">
    /// The title and description of each item in the offer. Descriptions have room for two lines. Links work only in those without a title.
    /// </param>
    /// <param name="helpPage">The name of a help page in <see cref="HelpshiftConfigManager"/>. If empty, there is no button for it.</param>
    public void Show(Func<Vector2> target, IReadOnlyList<(Text Title, Text Description)> rows, string helpPage = "")
    {
        if (rows.Count == 0) return;
        foreach (var old in m_Paper.Children.ToArray()) old.DestroyNow();
        var list = new Column { FillsAcross = true, Padding = new Edges(16, 16), Size = new Vector2(WIDTH, 0) };
        for (var i = 0; i < rows.Count; i++) list.Add(Row(rows[i].Title, rows[i].Description, isShaded: i % 2 == 1, isLast: i == rows.Count - 1));
        if (helpPage.Length > 0) list.Add(MoreInfo(helpPage));
        list.ArrangeNow();
        m_Paper.Size = list.Extent;
        Active = true;
        m_Target = target;
        m_Paper.Add(m_Tail = new Image("ui/balloon_tail", 44));
        Place();
        m_Paper.Add(list);
        m_Paper.Insert(0, new Frame("ui/balloon") { Stretch = 0 });
        AnimateIn();
    }

    public void Hide()
    {
        Tween.Kill(m_Paper);
        Active = false;
    }

    protected override void OnEnable() => m_Escape = Stage.Current.Keyboard.OnEscape(Hide);
    protected override void OnDisable() => m_Escape?.Dispose();

    private Node Row(Text title, Text description, bool isShaded, bool isLast) => new()
    {
        Size = new Vector2(0, 92),
        Content =
        {
            new Shade("#B8935F30") { Stretch = 0, Active = isShaded },
            new Shade("#B8935F80") { Anchor = Anchors.Bottom, Size = new Vector2(WIDTH - 32, 2), Active = !isLast },
            new Label(title, TextLook.DarkBold, 26) { Y = description.IsEmpty ? 0 : 22, MaxWidth = WIDTH - 64 },
            title.IsEmpty ? Words(description) : new Label(description, TextLook.Faint, 22)
            { Y = -17, Size = new Vector2(WIDTH - 64, 48), Wraps = true, PrefersOneLine = true, LineHeight = 1 },
        },
    };

    private Label Words(Text words)
    {
        var label = new Label(words, TextLook.Faint, 22) { Size = new Vector2(WIDTH - 64, 64), Wraps = true, Align = Anchors.Centre };
        label.LinkPressed += Open;
        return label;
    }

    /// <param name="link">A web address, or the name or number of a help page.</param>
    private void Open(string link)
    {
        if (link.StartsWith("http", StringComparison.Ordinal)) ApplicationManager.Instance.OpenUrl(link);
        else HelpshiftConfigManager.ShowPage(link);
        Hide();
    }

    private static Node MoreInfo(string page) => new()
    {
        Size = new Vector2(0, 92),
        Content =
        {
            new Button("ui/btn_orange_small", Text.Key("MORE_INFO"), () => HelpshiftConfigManager.ShowPage(page), 28)
            { Name = "MoreInfoButton", Size = new Vector2(300, 72) },
        },
    };

    private void Place()
    {
        var target = ToLocal(m_Target());
        var isRight = target.X >= 0;
        var (room, half) = (Extent.Y / 2, m_Paper.Size.Y / 2);
        var y = Math.Max(target.Y, -room + half + TOOLTIP_SCREEN_SPACE_MARGIN_BOTTOM);
        y = Math.Min(y, room - half - TOOLTIP_SCREEN_SPACE_MARGIN_TOP);
        m_Paper.Position = new Vector2(target.X + (isRight ? -TOOLTIP_SCREEN_SPACE_OFFSET_X : TOOLTIP_SCREEN_SPACE_OFFSET_X), y);
        m_Tail.Position = new Vector2((WIDTH / 2 + 11) * (isRight ? 1 : -1), Math.Clamp(target.Y - y, -half + 40, half - 40));
        m_Tail.Rotation = isRight ? 90 : -90;
    }

    private void AnimateIn()
    {
        (m_Paper.Scale, m_Paper.Alpha) = (Vector2.Zero, 0);
        m_Paper.TweenScale(1, 0.33f, Ease.OutBack);
        m_Paper.TweenAlpha(1, 0.05f, Ease.Linear).Delay(0.05f);
    }
}
