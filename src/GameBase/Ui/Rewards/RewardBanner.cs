using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A green cloth that shows a reward. It slides in from the left, stays for a moment and slides out to the right.</summary>
public sealed class RewardBanner : Node
{
    private const float SLIDE_SECONDS = 0.33f;
    private const float FADE_SECONDS = 0.15f;

    private const float WIDTH = 1240;

    /// <summary>At a table the banner is smaller and near the upper edge, so that the cards stay visible.</summary>
    private const float FROM_TOP = 190, SMALLER = 0.8f;

    /// <summary>In windows whose canvas is higher than this, tables don't get larger any more.</summary>
    private const float TALL = 1440;

    /// <summary>The room that the banner over a hand needs above the dealer. Where there is more, the banner is larger.</summary>
    private const float OVER_DEALER = 430;

    /// <summary>The width that fits between the two upper seats. There the banner covers the dealer but no player.</summary>
    public const float WIDTH_OVER_HAND = 690;

    /// <summary>The distance from the cloth's middle to its upper edge.</summary>
    private const float HALF = 170;

    /// <summary>
    /// The banner first shows the amount without the bonus of the player's rank. After this pause, the bonus is counted up.
    /// </summary>
    private const float UNTIL_BONUS = 0.35f, BONUS_SECONDS = 0.5f;

    /// <summary>Seconds for which the note swells before the bonus is counted up.</summary>
    private const float SWELL_SECONDS = 0.2f;

    /// <summary>How much longer the banner stays for a note. A note that explains a bonus is read while the bonus is counted up.</summary>
    private const float NOTE_SECONDS = 0.8f;

    private static readonly Vector2 m_BesideAmount = new(-350, -60);

    private readonly Reward? m_Raised;
    private readonly bool m_IsAtTable, m_IsOverHand;
    private readonly float m_Under;
    private readonly Node m_Cloth;
    private readonly Label m_Title;
    private readonly Node m_Amount;
    private readonly Label m_Note;
    private readonly TurningRays m_Rays;
    private readonly Node m_Leaves;
    private readonly Node m_Sparks;

    public RewardBanner(Reward reward) : this(reward.Title, AmountOf(reward), reward.Note, reward.IsOverHand ? WIDTH_OVER_HAND : WIDTH)
    {
        (m_IsAtTable, m_IsOverHand, m_Under) = (reward.IsAtTable, reward.IsOverHand, reward.Under);
        if (reward.Bonus == 0)
        {
            if (!reward.Note.IsEmpty) LeavesAfter += NOTE_SECONDS;
            return;
        }
        m_Raised = reward;
        LeavesAfter += BONUS_SECONDS;
    }

    /// <param name="won">The node shown large in the middle.</param>
    /// <param name="isOverHand">Whether the banner is shown during a hand, and must cover neither players nor cards.</param>
    public RewardBanner(Text title, Node won, bool isOverHand = false) : this(title, won, default, isOverHand ? WIDTH_OVER_HAND : WIDTH) =>
        m_IsOverHand = isOverHand;

    private RewardBanner(Text title, Node won, Text note, float width)
    {
        Stretch = 0;
        var (part, inside) = (width / WIDTH, width - 220);
        m_Rays = new TurningRays(1500 * part) { Alpha = 0 };
        m_Title = new Label(title, TextLook.Title, 46) { Name = "Title", Y = 104, MaxWidth = Math.Min(760, inside) };
        m_Amount = won;
        m_Amount.Name = "Amount";
        // A banner over a hand is drawn smaller, and its note has to stay readable.
        m_Note = new Label(note, TextLook.Light, width < WIDTH ? 32 : 26) { Name = "Note", Y = won is Label ? -92 : -118, MaxWidth = Math.Min(860, inside) };
        m_Sparks = Celebration.Sparks(new Vector2(1100 * part, 260));
        m_Cloth = new Node
        {
            Name = "Cloth",
            Content =
            {
                new Frame("fx/banner") { Size = new Vector2(width, 360), Y = -10 },
                new Image("fx/sprig", 150) { Position = new Vector2(158 - width / 2, 8), Alpha = 0.55f },
                new Image("fx/sprig", 150) { Position = new Vector2(width / 2 - 158, 8), Alpha = 0.55f, Scale = new Vector2(-1, 1) },
                m_Title,
                m_Amount,
                m_Note,
                m_Sparks,
            },
        };
        m_Leaves = Celebration.Burst(new Vector2(1300 * part, 120));
        Add(m_Rays);
        Add(m_Leaves);
        Add(m_Cloth);
    }

    /// <summary>Seconds after which the banner begins to leave.</summary>
    public float LeavesAfter { get; init; } = 1.8f;

    /// <summary>
    /// Where the reward's flight to its counter starts, counted from the middle of the screen. An item flies off from its picture, a
    /// currency from beside the amount, so that the amount stays readable.
    /// </summary>
    public Vector2 FlightStart => m_Amount is Label ? m_Cloth.ToWorld(m_BesideAmount) : m_Amount.WorldPosition;

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        if (m_IsOverHand) PlaceOverHand(m_Cloth, Extent);
        else if (m_IsAtTable) (m_Cloth.Y, m_Cloth.Scale) = (Extent.Y / 2 - FROM_TOP * WindowShape.Grown, new Vector2(SMALLER * WindowShape.Grown));
        else m_Cloth.Scale = new Vector2(WindowShape.Grown);
        if (m_Under > 0) m_Cloth.Y = Math.Min(m_Cloth.Y, Extent.Y / 2 - m_Under - HALF * m_Cloth.Scale.Y);
        m_Rays.Y = m_Leaves.Y = m_Cloth.Y;
    }

    /// <summary>Places a banner of <see cref="WIDTH_OVER_HAND"/> where it covers no card and no player.</summary>
    public static void PlaceOverHand(Node cloth, Vector2 canvas)
    {
        var larger = Math.Clamp((canvas.Y - TALL) / 2 / OVER_DEALER, 1, WindowShape.TALL_SCALE);
        cloth.Y = canvas.Y / 2 - FROM_TOP * WindowShape.Grown * larger;
        cloth.Scale = new Vector2(SMALLER * larger * (WindowShape.IsTall ? Math.Min(1, canvas.Y / TALL) : 1));
    }

    /// <summary>Lets the banner cross the screen. After its popup has closed, it calls neither of the two actions.</summary>
    /// <param name="arrived">Called when the banner has stopped and the whole amount or the item is in sight.</param>
    /// <param name="gone">Called when the banner has left.</param>
    public void Play(Action arrived, Action gone)
    {
        (arrived, gone) = (UnlessClosed(arrived), UnlessClosed(gone));
        var away = Stage.Current.Screen.Canvas.X;
        m_Cloth.X = -away;
        m_Cloth.Alpha = 0;
        m_Cloth.TweenAlpha(1, FADE_SECONDS, Ease.Linear);
        var slide = m_Cloth.TweenX(0, SLIDE_SECONDS, Ease.OutCirc);
        // With a bonus, the words come together with the cloth, so that the player can read them before the amount rises.
        if (m_Raised is { } raised)
        {
            slide.OnComplete(() => CountBonus(raised, arrived));
        }
        else
        {
            PopIn(m_Title, 0.23f);
            PopIn(m_Amount, 0.38f).OnComplete(arrived);
            PopIn(m_Note, 0.53f);
        }

        m_Rays.TweenAlpha(0.5f, SLIDE_SECONDS, Ease.Linear).Delay(SLIDE_SECONDS);
        m_Rays.TweenAlpha(0, SLIDE_SECONDS, Ease.Linear).Delay(LeavesAfter);
        m_Cloth.TweenAlpha(0, FADE_SECONDS, Ease.Linear).Delay(LeavesAfter + SLIDE_SECONDS - FADE_SECONDS);
        m_Cloth.TweenX(away, SLIDE_SECONDS, Ease.InCirc).Delay(LeavesAfter).OnComplete(gone);
    }

    /// <summary>
    /// Returns an action that does nothing once the banner's popup has closed. The banner goes on moving while it fades out, and the popup may
    /// already show the next reward.
    /// </summary>
    private Action UnlessClosed(Action action) => () =>
    {
        if (Parent is BasePopup) action();
    };

    /// <summary>Counts the bonus up. Just before, the note swells, since it says where the bonus comes from.</summary>
    private void CountBonus(Reward reward, Action counted)
    {
        m_Note.TweenScale(1.1f, SWELL_SECONDS, Ease.OutQuad).Delay(UNTIL_BONUS - SWELL_SECONDS)
            .OnComplete(() => m_Note.TweenScale(1, 0.33f, Ease.OutBack));
        ((Label)m_Amount).CurrencyCountTo(reward.Amount - reward.Bonus, reward.Amount, BONUS_SECONDS, Ease.OutSine, "+").Delay(UNTIL_BONUS).OnComplete(() =>
        {
            counted();
            m_Amount.TweenScale(1.2f, 0.25f, Ease.OutQuad).OnComplete(() => m_Amount.TweenScale(1, 0.5f, Ease.OutBack));
        });
    }

    private static Node AmountOf(Reward reward) => reward.Type.IsThing
        ? Thing(reward)
        : new Label(Text.Marked("+" + reward.Type.Sign + (reward with { Amount = reward.Amount - reward.Bonus }).Sum), TextLook.Hero, 132)
        { Y = 6, MaxWidth = 860 };

    /// <summary>Shows a picture of the item and, below it, the amount and name: "2× Oak coin".</summary>
    private static Node Thing(Reward reward)
    {
        var isNamed = reward.Type.Name.IsEmpty || reward.Type.Name.Equals(reward.Title);
        var hasWords = !isNamed || reward.Amount > 1;
        return new()
        {
            Y = reward.Note.IsEmpty ? -14 : 4,
            Content =
            {
                new Image("fx/glow", 330) { Light = true, Tint = "#FFC65A90" },
                new Image(reward.Type.Picture) { Size = new Vector2(156), Y = hasWords ? 20 : 0 },
                new Label(isNamed ? reward.Sum : reward.Words, TextLook.Hero, 44)
                { Name = "Words", Y = -76, MaxWidth = 860, Active = hasWords },
            },
        };
    }

    /// <summary>Returns the tween at whose end the node is fully visible.</summary>
    private static Tween PopIn(Node node, float after)
    {
        (node.Alpha, node.Scale) = (0, new Vector2(0.75f));
        node.TweenScale(1, 0.33f, Ease.OutBack).Delay(after);
        return node.TweenAlpha(1, 0.2f, Ease.Linear).Delay(after);
    }
}
