using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;

namespace Quillfern.Game.ScratchCards;

/// <summary>A card on the counter, and a coin to scratch it with.</summary>
internal sealed class ScratchDesk : Node
{
    private const float FALL = 1_100, FALL_SECONDS = 0.33f, LEAVE_SECONDS = 0.2f, AUTO_SECONDS = 0.75f, ENOUGH = 0.95f, UNTIL_BANNER = 0.5f;
    private const float TILT = 24, BETWEEN_CRUMBS = 30, CRUMB_SECONDS = 0.8f, BETWEEN_SOUNDS = 0.11f;

    /// <summary>How far the card follows the coin, in canvas units, and the seconds in which it returns and the coin fades.</summary>
    private const float LEANS = 5, BACK_SECONDS = 0.33f;

    private const float OVER_BANNER = 150, BESIDE_BANNER = 0.72f;

    private static readonly string[] m_Sounds = [SoundNames.BIG_WIN, SoundNames.MEGA_WIN, SoundNames.ULTRA_WIN];
    private static readonly string[] m_Titles = ["WHEEL_BIG_WIN", "WHEEL_MEGA_WIN", "JACKPOT_WIN"];

    private readonly ScratchCardOpening m_Opening;
    private readonly ScratchCardView m_Card;
    private readonly Node m_Group, m_Crumbs = new(), m_Corner, m_Corners;
    private readonly Vector2 m_Rest;
    private readonly Image m_Coin;
    private readonly Node m_Hand;
    private readonly ScratchHelp m_Help;
    private readonly Action m_Close;
    private readonly Haste m_Won = new();
    private float m_SinceCrumb;
    private double m_NextSound;
    private int m_Cheered;

    /// <summary>How many prizes have flown to their counters.</summary>
    private int m_Paid;

    private bool m_IsPressed, m_IsLast;

    public ScratchDesk(ScratchCardOpening opening, Action close)
    {
        (m_Opening, m_Close, Stretch) = (opening, close, 0);
        var look = ScratchCardManager.LookOf(opening.Coin);
        m_Card = new ScratchCardView(look, opening.Used);
        m_Rest = m_Card.Position;
        m_Coin = new Image("scratch/coin_" + look, 210) { Alpha = 0 };
        m_Help = new ScratchHelp("scratch/coin_" + look, () => Run(ScratchByItself()));
        m_Hand = new Node
        {
            Name = "ScratchField",
            Size = new Vector2(9_000),
            Haste = m_Won,
            With =
            {
                new PointerEvents
                {
                    Pressed = at => Scratch(at.Place, at.Place),
                    Dragged = at => Scratch(at.Place - at.Moved, at.Place),
                    Released = _ => LayDown(),
                    DragEnded = _ => LayDown(),
                    Clicked = _ => GoOn(),
                },
            },
        };
        m_Group = new Node { Content = { new Image("fx/rays", 1700) { Light = true, Alpha = 0.22f }, m_Card, m_Crumbs, m_Coin, m_Hand } };
        m_Corner = new Node { Anchor = Anchors.BottomRight, Haste = m_Won, Content = { m_Help } };
        m_Corners = new SceneCorners("ScratchCard", Explain, close) { Active = false };
        Add(new Blocker(0, GoOn) { Haste = m_Won }, new Image("scenes/kiosk") { Stretch = 0, Scaling = Scaling.Cover }, m_Group, m_Corner, m_Corners);
    }

    /// <summary>Whether there is still metal on the card.</summary>
    public bool IsCovered { get; private set; } = true;

    private static void Explain() => HelpMessage.Show(Text.Key("SCRATCH_CARDS"), Text.Key("SCRATCH_HELP"), HelpPages.SCRATCH_CARDS);

    /// <summary>Called when the player leaves. The card falls off the counter, and the win flies to its own counter if it hasn't yet.</summary>
    public void Leave()
    {
        m_Card.TweenY(m_Card.Y - FALL, LEAVE_SECONDS, Ease.InQuad).Replacing();
        while (m_Paid < m_Opening.Won.Count) m_Opening.Won[m_Paid++].Fly();
    }

    /// <summary>Removes the rest of the metal and shows the win.</summary>
    public void Finish()
    {
        if (!IsCovered) return;
        LayDown();
        (IsCovered, m_Hand.Active) = (false, true);
        m_Corner.Clear();
        m_Card.Foil.Open().OnComplete(() => Run(Celebrate()));
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        m_Group.Scale = new Vector2(WindowShape.Grown);
        // Beside the win's banner, there is no room for enlarged buttons.
        m_Corner.Scale = new Vector2(IsCovered ? WindowShape.Grown : 1);
        m_Help.FitWindow();
    }

    protected override void OnStart()
    {
        var rest = m_Card.Y;
        m_Card.Y = FALL;
        m_Card.TweenY(rest, FALL_SECONDS, Ease.OutBack);
    }

    /// <summary>Lets this card fall off the counter, and opens the next one. If that fails, this card returns.</summary>
    private async Task OpenNext()
    {
        Leave();
        if (!await Waits.WaitForSeconds(LEAVE_SECONDS, DestroyToken)) return;
        await ScratchCardManager.Instance.Use(m_Opening.Coin);
        m_Card.TweenY(OVER_BANNER, FALL_SECONDS, Ease.OutBack).Replacing();
    }

    /// <summary>Handles a press anywhere, as soon as the win can be seen: shows the next prize or, after the last one, closes the card.</summary>
    private void GoOn()
    {
        if (!m_Corners.Active) return;
        if (m_IsLast) m_Close();
        else m_IsPressed = true;
    }

    private void Scratch(Vector2 from, Vector2 to)
    {
        // The player may still be holding the coin when the card opens.
        if (!IsCovered) return;
        m_Help.NoteStroke();
        var (start, end) = (m_Card.Foil.ToLocal(from), m_Card.Foil.ToLocal(to));
        Draw(start, end);
        m_Card.Look();
        Cheer();
        if (m_Card.Seen >= ENOUGH) Finish();
    }

    /// <summary>Ends a stroke: the coin fades, since it would cover a field, and the card returns to its place.</summary>
    private void LayDown()
    {
        if (!IsCovered) return;
        m_Coin.TweenAlpha(0, BACK_SECONDS).Replacing();
        m_Card.TweenPosition(m_Rest, BACK_SECONDS, Ease.InOutCubic).Replacing();
    }

    /// <summary>Celebrates a large win as soon as the player has found enough, and again whenever the win reaches the next size.</summary>
    private void Cheer()
    {
        var size = Math.Min(m_Sounds.Length, m_Opening.Used.WinThresholds.Count(needed => m_Card.Weight >= needed));
        if (size <= m_Cheered) return;
        m_Cheered = size;
        m_Card.Cheer(Text.Key(m_Titles[size - 1]));
        m_Group.TweenShake(4 + 3 * size, 0, 0.5f, 3);
        m_Group.Add(Celebration.Burst(new Vector2(1200, 200)));
        SoundManager.Instance.PlaySound(m_Sounds[size - 1]);
    }

    /// <summary>
    /// Removes metal along a stroke, which may also lie beside the card. The coin leans in the direction of the stroke, and crumbs fall from the
    /// card.
    /// </summary>
    private void Draw(Vector2 start, Vector2 end)
    {
        m_Card.Foil.Scratch(start, end);
        Tween.Kill(m_Card);
        m_Card.Position = m_Rest + LEANS * end / m_Card.Foil.Size.X;
        Tween.Kill(m_Coin);
        m_Coin.Alpha = 1;
        var at = end + m_Card.Position + m_Card.Foil.Position;
        m_Coin.Position = at + new Vector2(60, -50);
        m_Coin.Rotation = Math.Clamp((end.X - start.X) * -0.8f, -TILT, TILT);
        m_SinceCrumb += Vector2.Distance(start, end);
        if (m_SinceCrumb < BETWEEN_CRUMBS) return;
        m_SinceCrumb = 0;
        if (m_Card.Foil.Box.Contains(end))
        {
            var crumb = new Image("scratch/crumb", 22 + 22 * Random.Shared.NextSingle()) { Position = at, Rotation = 360 * Random.Shared.NextSingle() };
            m_Crumbs.Add(crumb);
            crumb.TweenY(at.Y - 260, CRUMB_SECONDS, Ease.InQuad);
            crumb.TweenAlpha(0, CRUMB_SECONDS, Ease.InQuad).OnComplete(crumb.Destroy);
        }
        if (Stage.Current.Time.Real < m_NextSound) return;
        m_NextSound = Stage.Current.Time.Real + BETWEEN_SOUNDS;
        SoundManager.Instance.PlaySound(SoundNames.SCRATCH, pitch: 0.98f + 0.04f * Random.Shared.NextSingle());
    }

    private IEnumerator ScratchByItself()
    {
        const int LINES = 10;
        m_Hand.Active = false;
        m_Corner.Clear();
        var half = m_Card.Foil.Size / 2;
        var before = new Vector2(-half.X, half.Y);
        for (var i = 0; i < LINES && IsCovered; i++)
        {
            var next = new Vector2(i % 2 == 0 ? half.X : -half.X, half.Y - 2 * half.Y * (i + 0.5f) / LINES);
            Draw(before, next);
            before = next;
            yield return new Seconds(AUTO_SECONDS / LINES);
        }
        Finish();
    }

    private IEnumerator Celebrate()
    {
        m_Card.Finish();
        yield return new Seconds(UNTIL_BANNER);
        Cheer();
        // At this height and size, all rows of the card stay in sight above the banner.
        m_Card.TweenPosition(m_Rest with { Y = OVER_BANNER }, BACK_SECONDS, Ease.OutCubic).Replacing();
        m_Card.TweenScale(BESIDE_BANNER, BACK_SECONDS, Ease.OutCubic);
        m_Corners.Active = true;
        // Presses count from now on, but the first ones may still be meant for the metal.
        m_Won.Begin(Haste.LONG);
        var left = InventoryManager.Instance.GetInventoryAmount(m_Opening.Coin.ItemId);
        if (left > 0)
            m_Corner.Add(new Button("ui/btn_orange", Text.Key("OPEN_NEXT_X"), OpenNext, 40)
            {
                Name = "OpenNext",
                Pivot = Anchors.Centre,
                Position = new Vector2(-190, 84),
                Size = new Vector2(310, 108),
                Sub = Text.Key("SCRATCH_COINS_LEFT", ("AMOUNT", $"{left}"))
            });
        for (var i = 0; i < m_Opening.Won.Count; i++)
        {
            var won = m_Opening.Won[i];
            m_IsLast = i == m_Opening.Won.Count - 1;
            var title = won.Type == RewardType.HalvestraMoney ? won.Type.Name : Text.Key("SCRATCH_CARD_REWARD");
            var banner = new WinBanner(won with { Title = title }) { Y = -344 };
            m_Group.Add(banner);
            m_IsPressed = false;
            yield return new WaitForSecondsOrUntil(1.5f, () => m_IsPressed);
            // If the player has left, all prizes have flown already.
            if (m_Paid == i) m_Opening.Won[m_Paid++].Fly();
            if (m_IsLast) yield break;
            yield return new WaitForSecondsOrUntil(1, () => m_IsPressed);
            banner.Destroy();
        }
    }
}
