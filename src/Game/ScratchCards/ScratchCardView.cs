using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>A card with its signs, and the metal over them.</summary>
internal sealed class ScratchCardView : Node
{
    private const float FOIL = -72, ENOUGH = 0.85f, TURN_SECONDS = 2.33f, BETWEEN_SIGNS = 0.1f;
    private const float DRIFT = 20, DRIFT_SECONDS = 0.33f;

    /// <summary>The card has printed places for three rows of signs. This is the height of the middle row.</summary>
    private const float MIDDLE = -71;
    private const int ROWS = 3;

    private static readonly Vector2 m_Place = new(210, 231);

    private static readonly Vector2 m_SignSize = new(120, 130);

    private static readonly ParticleStyle m_Sparks = new("fx/spark")
    {
        Lifetime = (0.4f, 0.8f),
        Size = (26, 54),
        SizeOverLife = new LifeCurve(new(0, 1), new(1, 0)),
        IsLight = true,
    };

    private readonly List<ScratchSign> m_Lucky, m_Fields;
    private readonly Label m_Title = new(Text.Key("SCRATCH_WIN_UP_TO"), TextLook.Light, 30) { Y = 394, MaxWidth = 500 };
    private readonly Label m_Amount;
    private readonly List<Prize> m_Found = [];
    private readonly IReadOnlyList<int> m_Thresholds;
    private Text m_Size;

    public ScratchCardView(string look, ScratchCoinUsed used)
    {
        (Y, m_Thresholds) = (12, used.WinThresholds);
        Foil = new Foil { Y = FOIL, Tint = TintOf(look) };
        Add(new Image("scratch/card_" + look));
        Add(m_Title);
        Add(m_Amount = new Label(WordsOf(used.Jackpot), TextLook.Hero, 78) { Y = 330, MaxWidth = 560 });
        var card = used.ScratchedCards.FirstOrDefault() ?? new();
        var pictures = ScratchSign.PicturesOf(card);
        m_Lucky = [.. card.LuckyNumbers.Select(number => new ScratchSign(number, pictures[number.Id], isLucky: true))];
        m_Fields = [.. card.Numbers.Select(number => new ScratchSign(number, pictures[number.Id], isLucky: false))];
        Place(m_Lucky, x: -316, columns: 1);
        Place(m_Fields, x: 108, columns: 3);
        Add([.. m_Lucky.Concat(m_Fields)]);
        Add(Foil);
    }

    public Foil Foil { get; }

    /// <summary>How much of all signs is uncovered, 0 to 1. A sign counts fully as soon as it can be read.</summary>
    public float Seen { get; private set; }

    /// <summary>The prizes found so far, as a multiple of the base prize.</summary>
    public int Weight => m_Fields.Where(static sign => sign.IsLit).Sum(static sign => sign.Number.WinWeightValue);

    /// <summary>Places signs in rows. If there are more than the card has printed places for, they are smaller.</summary>
    /// <param name="x">The middle of the rows.</param>
    /// <param name="columns">The number of printed places in a row.</param>
    private static void Place(List<ScratchSign> signs, float x, int columns)
    {
        var (across, down) = (columns, ROWS);
        while (across * down < signs.Count)
            if (columns * (down + 1) >= ROWS * (across + 1)) across++;
            else down++;
        var (width, height) = (m_Place.X * columns / across, m_Place.Y * ROWS / down);
        foreach (var (i, sign) in signs.Index())
        {
            sign.Position = new Vector2(x + width * (i % across - (across - 1) / 2f), MIDDLE + height * ((down - 1) / 2f - i / across));
            sign.Scale = new Vector2(Math.Min(width / m_Place.X, height / m_Place.Y));
        }
    }

    private static Text WordsOf(ScratchCardValue? jackpot) =>
        jackpot is { Type: ScratchCardValue.CUSTOM } ? Text.Key(jackpot.Value) : WordsOf(jackpot?.Prize);

    /// <summary>Returns the highest prize of a card as it is written there. Empty if it isn't known.</summary>
    public static Text WordsOf(Prize? jackpot) =>
        jackpot is null ? default : jackpot.Type == Prize.CHIPS ? Amounts.Written(jackpot.Value) : Reward.Preview(jackpot).Words;

    public static Colour TintOf(string look) =>
        look switch { "gold" => "#FFE9B4", "diamond" => "#D4EAFF", "ruby" => "#FFD6D0", "moon" => "#E6D8FF", _ => "#FFFFFF" };

    /// <summary>Checks which signs are uncovered, and lights those that match.</summary>
    public void Look(bool isAll = false)
    {
        var seen = 0f;
        foreach (var sign in m_Lucky.Concat(m_Fields))
        {
            var free = isAll ? 1 : Foil.FreeIn(new Box(sign.Position - new Vector2(0, FOIL) - m_SignSize * sign.Scale / 2, m_SignSize * sign.Scale));
            sign.IsFree |= free >= ENOUGH;
            seen += Math.Min(1, free / ENOUGH);
        }
        Seen = seen / Math.Max(1, m_Lucky.Count + m_Fields.Count);
        foreach (var lucky in m_Lucky.Where(static sign => sign is { IsFree: true, Number.WinWeightValue: > 0 }))
        {
            var fields = m_Fields.Where(field => field.IsFree && field.Number.Id == lucky.Number.Id).ToList();
            if (fields.Count == 0 || lucky.IsLit && fields.TrueForAll(static field => field.IsLit)) continue;
            foreach (var field in fields)
                if (!field.IsLit && field.Number.Field is { } prize) Show(prize);
            var size = fields.Max(field => m_Thresholds.Count(needed => field.Number.WinWeightValue >= needed));
            foreach (var (i, sign) in fields.Prepend(lucky).Index()) Light(sign, size, after: i * BETWEEN_SIGNS);
        }
    }

    /// <summary>Uncovers all signs and highlights those that have won, one group of matching signs after the other.</summary>
    public void Finish()
    {
        Look(isAll: true);
        var groups = m_Lucky.Where(static sign => sign.IsLit).Select(static sign => sign.Number.Id).Distinct().ToList();
        foreach (var sign in m_Lucky.Concat(m_Fields))
        {
            if (sign.IsLit) sign.Pulse(groups.IndexOf(sign.Number.Id), groups.Count);
            else sign.Dim();
        }
        Run(TakeTurns());
    }

    /// <summary>Writes the size of a large win above the amount.</summary>
    public void Cheer(Text size)
    {
        m_Size = size;
        (m_Title.Look, m_Title.Type) = (TextLook.Title, 46);
        // The words must not stand above an amount of board money.
        if (m_Found.Count > 0) Write(Reward.Preview(ScratchCardManager.Sum(m_Found).First()));
        m_Title.Scale = new Vector2(0.4f);
        m_Title.TweenScale(1, 0.5f, Ease.OutBack).Replacing();
    }

    /// <summary>Adds a prize to those found, and shows the sum of its kind. Until then, the card shows the highest possible win.</summary>
    private void Show(Prize found)
    {
        m_Found.Add(found);
        var same = m_Found.Where(prize => prize.Type == found.Type && (prize.Type != Prize.ITEM || prize.Value == found.Value));
        Write(Reward.Preview(ScratchCardManager.Sum(same).Single()), Reward.Preview(found).Amount);
    }

    /// <param name="added">The part of the amount that is counted up.</param>
    private void Write(Reward sum, long added = 0)
    {
        m_Title.Text = sum.Type == RewardType.HalvestraMoney ? sum.Type.Name : m_Size.IsEmpty ? Text.Key("SCRATCH_CARD_REWARD") : m_Size;
        m_Amount.CurrencyCountTo(sum.Amount - added, sum.Amount, added > 0 ? 0.33f : 0, Ease.Linear);
        if (!sum.Type.IsThing) return;
        Tween.Kill((m_Amount, nameof(CountUps.CurrencyCountTo)));
        m_Amount.Text = sum.Words;
    }

    /// <summary>Highlights a sign that matches another one. If it wasn't lit before, sparks fly from it.</summary>
    /// <param name="size">How large the win of these signs is: 0 for an ordinary one, up to 3.</param>
    /// <param name="after">Seconds until the sign has its turn.</param>
    private void Light(ScratchSign sign, int size, float after)
    {
        var isNew = !sign.IsLit;
        sign.IsLit = true;
        this.DelayedAction(() =>
        {
            sign.Light();
            // Sparks below the metal would be hidden.
            if (isNew)
                Add(new ParticleView(m_Sparks with { Bursts = [new Burst(0, 8 + 8 * size)], Speed = (90, 260 + 90 * size) })
                { Position = sign.Position, PlaysWhenEnabled = true });
        }, after);
    }

    /// <summary>Shows the prizes of each kind in turn. Each amount drifts in from the left, and out to the right.</summary>
    private IEnumerator TakeTurns()
    {
        Reward[] sums = [.. ScratchCardManager.Sum(m_Found).Select(Reward.Preview)];
        if (sums.Length < 2) yield break;
        for (var i = 0; ; i++)
        {
            yield return new Seconds(TURN_SECONDS);
            m_Amount.TweenAlpha(0, DRIFT_SECONDS, Ease.InSine);
            m_Amount.TweenX(DRIFT, DRIFT_SECONDS, Ease.InCubic);
            yield return new Seconds(DRIFT_SECONDS);
            Write(sums[i % sums.Length]);
            m_Amount.X = -DRIFT;
            m_Amount.TweenAlpha(1, DRIFT_SECONDS, Ease.OutSine);
            m_Amount.TweenX(0, DRIFT_SECONDS, Ease.OutCubic);
        }
    }
}
