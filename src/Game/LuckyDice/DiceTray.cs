using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.LuckyDice;

/// <summary>The felt tray with its six fields, the cup, and the last rolls.</summary>
internal sealed class DiceTray : Node
{
    private const float SHAKE = 8, SHAKE_SECONDS = 0.4f, TIP = 112, TIP_SECONDS = 0.2f;

    private const float LOST = 0.3f, PULSE_SECONDS = 0.5f;

    private readonly Node m_History = new() { Position = new Vector2(-266, 180) }, m_Dice = new();
    private readonly Node m_Cup;

    public DiceTray(Action<int> lay)
    {
        // In tall windows, a part of the room below the tray stays free.
        (Anchor, Pivot, Position, Scale) = (new Vector2(0.5f, 1 / 3f), Anchors.Bottom, new Vector2(0, 308), new Vector2(0.96f));
        Add(new Image("dice/tray"));
        Areas = [.. Enumerable.Range(0, DiceSigns.Count).Select(sign => new DiceArea(sign, () => lay(sign)))];
        Add([.. Areas]);
        Add(m_History);
        Add(m_Dice);
        Add(m_Cup = new Node
        {
            Position = new Vector2(160, 188),
            Scale = new Vector2(0.86f),
            Content = { Waiting(3, new Vector2(-34, 74), 24), Waiting(0, new Vector2(40, 82), -16), new Image("dice/cup") { Y = -4 } },
        });
    }

    public IReadOnlyList<DiceArea> Areas { get; }

    /// <summary>Puts the cup back and removes everything that the last roll has left.</summary>
    public void Reset()
    {
        m_Dice.Clear();
        foreach (var area in Areas) area.Reset();
        Tween.Kill(m_Cup);
        (m_Cup.Active, m_Cup.Rotation, m_Cup.Position, m_Cup.Alpha) = (true, 0, new Vector2(160, 188), 1);
    }

    /// <summary>Shakes the cup and throws the dice.</summary>
    public IEnumerator Throw(IReadOnlyList<int> signs)
    {
        SoundManager.Instance.PlaySound(SoundNames.LUCKY_DICE_THROW);
        m_Cup.TweenRotation(SHAKE, SHAKE_SECONDS / 8).Repeat(8, Rounds.Yoyo);
        yield return new Seconds(SHAKE_SECONDS);
        m_Cup.TweenRotation(-TIP, TIP_SECONDS, Ease.InQuad).Replacing();
        m_Cup.TweenPosition(new Vector2(360, 300), TIP_SECONDS, Ease.InQuad);
        yield return new Seconds(TIP_SECONDS);
        m_Cup.TweenAlpha(0, TIP_SECONDS).OnComplete(() => m_Cup.Active = false);
        for (var i = 0; i < signs.Count; i++) m_Dice.Add(new ThrownDie(i, signs[i]));
        yield return new Seconds(ThrownDie.LongestThrow);
    }

    /// <summary>Lights a lamp for each of the dice, on the field of its sign.</summary>
    public void Light(IReadOnlyList<int> signs)
    {
        foreach (var sign in signs) Areas[sign % Areas.Count].Light();
    }

    /// <summary>Shows the dice as they lie after a roll.</summary>
    public void Show(IReadOnlyList<int> signs)
    {
        m_Cup.Active = false;
        foreach (var (i, sign) in signs.Index()) m_Dice.Add(new ThrownDie(i, sign, isAtRest: true));
        Light(signs);
    }

    /// <summary>Highlights the dice whose signs have won.</summary>
    /// <param name="hops">See <see cref="ThrownDie.Celebrate"/>.</param>
    public void Celebrate(LuckyDiceRoll roll, bool hops = false)
    {
        foreach (var die in m_Dice.Children.OfType<ThrownDie>().Where(die => roll.WonOn(die.Sign) is not null)) die.Celebrate(hops);
    }

    /// <summary>
    /// Moves the chips of all fields that have won onto the first of these fields. Returns false if fewer than two fields have won.
    /// </summary>
    public bool Gather()
    {
        if (Areas.Where(static area => area.HasWon).ToList() is not [var first, .. { Count: > 0 } others]) return false;
        foreach (var area in others) area.GiveTo(first);
        return true;
    }

    /// <summary>Lists the last rolls. Signs that have won are bright, and those of the latest roll pulse.</summary>
    /// <param name="rolls">The last rolls, beginning with the latest.</param>
    public void Remember(IReadOnlyList<LuckyDiceRoll> rolls)
    {
        m_History.Clear();
        foreach (var (row, roll) in rolls.Index())
            foreach (var (i, sign) in roll.rolls.Index())
            {
                var hasWon = roll.WonOn(sign) is not null;
                var mark = new Image(DiceSigns.PictureOf(sign), 36) { Position = new Vector2((i - 1) * 42, 68 - row * 34), Alpha = hasWon ? 1 : LOST };
                m_History.Add(mark);
                if (row > 0 || !hasWon) continue;
                mark.Scale = new Vector2(1.15f);
                mark.TweenScale(1, PULSE_SECONDS, Ease.InOutQuad).Forever(Rounds.Yoyo);
                mark.TweenAlpha(LOST, PULSE_SECONDS, Ease.InOutQuad).Forever(Rounds.Yoyo);
            }
    }

    private static Node Waiting(int sign, Vector2 at, float tilt) => new()
    {
        Position = at,
        Rotation = tilt,
        Content = { new Image("dice/die", 136), new Image(DiceSigns.PictureOf(sign), 82) { Position = new Vector2(-3, 24) } },
    };
}
