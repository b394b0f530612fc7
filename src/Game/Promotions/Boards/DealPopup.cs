using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Promotions.Boards;

public sealed record DealVisit(IReadOnlyList<Bargain> Bargains) : IPopupArguments<DealPopup>;

/// <summary>
/// Shows deals as painted boards that hang from a beam, like the signs of a market. A single board comes down in the middle, with the
/// merchant behind it.
/// </summary>
public sealed class DealPopup : BasePopup<DealVisit>, IInsidePlace
{
    private const float APART = 508, BETWEEN = 0.1f;
    private const float SCREEN = 1780, BEAM = 388, FROM_END = 68;
    private const float FLIGHT_SECONDS = 0.75f, UNTIL_FADE = 0.6f, FADE_SECONDS = 0.2f;

    /// <summary>
    /// With more boards than the first number, they are smaller. With more than the second, the player scrolls along the beam.
    /// </summary>
    private const int MOST_IN_FULL = 3, MOST_AT_ONCE = 4;

    private const float SMALLER = 0.86f;

    /// <summary>The distance from the middle of the boards up to the beam, where the ropes begin.</summary>
    private const float ROPES = 480;

    private readonly List<DealBoard> m_Boards = [];
    private RewardInfoTooltip m_Balloon = new();

    /// <summary>The single board with its cross and its note; null if there are several boards.</summary>
    private Node? m_Alone;
    private ScrollView? m_Scrolled;
    private Image m_Beam = new();
    private Node m_Cross = new();
    private bool m_IsPutAway;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.78f;
    public override bool ShowsPurse => true;
    public HudPlace Inside => HudPlace.Cart;

    public static void Open(IReadOnlyList<Bargain> bargains) => PopupManager.Instance.Show(new DealVisit(bargains));

    public override bool Dismiss()
    {
        PutAway();
        return true;
    }

    protected override Node Build()
    {
        m_Boards.Clear();
        (m_Alone, m_Scrolled, m_IsPutAway) = (null, null, false);
        m_Beam = new Image("shop/beam") { Y = BEAM, Scaling = Scaling.Stretched };
        m_Balloon = new RewardInfoTooltip();
        var isAlone = Arguments.Bargains.Count == 1;
        foreach (var bargain in Arguments.Bargains) m_Boards.Add(new DealBoard(bargain, isAlone, Buy, m_Balloon, Drop));
        return new Node
        {
            Stretch = 0,
            Content = { new Stand(isAlone ? 1500 : SCREEN) { HasStampCard = true, Content = { isAlone ? One() : Several() } }, m_Balloon }
        };
    }

    protected override void OnShown() => Hear(ShopEvents.OnTransactionCompleted, PutAway);

    protected override void OnAppeared()
    {
        foreach (var (i, board) in m_Boards.Index())
        {
            board.Drop(i * BETWEEN, m_Boards.Count == 1 ? 0 : Math.Clamp(i - (m_Boards.Count - 1) / 2f, -1, 1) * 0.8f);
            DealManager.Instance.Reports.Show(board.Bargain, i);
            if (board.Bargain.Promotion is { } promotion) PromotionMessageManager.Instance.MarkPromoAsSeen(promotion);
        }
    }

    protected override void Arrange()
    {
        base.Arrange();
        if (m_Scrolled is null) return;
        // A row that scrolls reaches from one edge of the window to the other.
        var width = Math.Min(Extent.X / Stand.ScaleOf(SCREEN), APART * m_Boards.Count * SMALLER);
        m_Scrolled.Size = m_Scrolled.Size with { X = width / SMALLER };
        m_Beam.Size = m_Beam.Size with { X = Math.Max(SCREEN, width) };
        m_Cross.X = m_Beam.Size.X / 2 - FROM_END;
    }

    private Node One()
    {
        m_Boards[0].Y = 540;
        m_Boards[0].IsNext = true;
        m_Alone = new Node { Content = { m_Boards[0], BoardParts.Cross(PutAway, 614, 278), BoardParts.Note(-512) } };
        return new Node { Content = { m_Alone } };
    }

    /// <summary>
    /// Closes the popup. In the lobby, a single offer flies to its tab under the counter, where the player can find it again.
    /// </summary>
    private void PutAway()
    {
        if (m_IsPutAway) return;
        if (m_Alone is not { Parent: { } space }
            || m_Boards is not [{ Bargain: { Promotion: null } offer }] || CurrencyOfferLabel.Of(offer.Product) is not { } tab)
        {
            Hide();
            return;
        }
        m_IsPutAway = true;
        m_Alone.Interactable = false;
        var to = space.ToLocal(tab.TabPosition);
        m_Alone.TweenScale(0.1f, FLIGHT_SECONDS, Ease.OutQuint);
        m_Alone.TweenX(to.X, FLIGHT_SECONDS, Ease.OutQuad);
        m_Alone.TweenY(to.Y, FLIGHT_SECONDS, Ease.InQuint);
        m_Alone.TweenAlpha(0, FADE_SECONDS, Ease.InQuad).Delay(UNTIL_FADE).OnComplete(Hide);
    }

    private float PlaceOf(int board) => (board - (m_Boards.Count - 1) / 2f) * APART;

    private void HighlightOne()
    {
        foreach (var (i, board) in m_Boards.Index()) board.IsNext = i == (m_Boards.Count - 1) / 2;
    }

    private Node Several()
    {
        var row = new Node { Size = new Vector2(APART * m_Boards.Count, 2 * ROPES) };
        foreach (var (i, board) in m_Boards.Index())
        {
            board.Position = new Vector2(PlaceOf(i), ROPES);
            row.Add(board);
        }
        HighlightOne();
        Node hung = row;
        if (m_Boards.Count > MOST_AT_ONCE)
            hung = m_Scrolled = new ScrollView(isHorizontal: true, isVertical: false)
            { Size = new Vector2(SCREEN, 2 * ROPES), Content = { row } };
        var scale = m_Boards.Count > MOST_IN_FULL ? SMALLER : 1;
        (hung.Scale, hung.Y) = (new Vector2(scale), BEAM + 2 - ROPES * scale);
        m_Cross = BoardParts.Cross(Hide, SCREEN / 2 - FROM_END, BEAM);
        return new Node
        {
            Content =
            {
                m_Beam,
                hung,
                BoardParts.Sign(Text.Key("TODAYS_DEALS"), BEAM + 2),
                m_Cross,
                BoardParts.Note(-512),
            },
        };
    }

    private void Buy(DealBoard board)
    {
        DealManager.Instance.Reports.Click(board.Bargain, m_Boards.IndexOf(board));
        _ = board.Bargain.Buy(nameof(DealPopup));
    }

    /// <summary>Removes the board of a deal whose goods have arrived, even if the answer to the payment was lost.</summary>
    private void PutAway(PaymentLogged delivery)
    {
        if (m_Boards.Find(board => board.Bargain.Product.PackageId == delivery.PackageId) is not { } board) return;
        // The merchant is already handing over the goods in another popup, so this one closes without an animation.
        if (m_Boards.Count == 1) Hide();
        else board.DrawUp();
    }

    private void Drop(DealBoard board)
    {
        m_Boards.Remove(board);
        board.Destroy();
        if (m_Boards.Count == 0) Hide();
        // The remaining boards close the gap.
        foreach (var (i, other) in m_Boards.Index()) other.TweenX(PlaceOf(i), 0.33f, Ease.InOutQuad);
        HighlightOne();
    }
}
