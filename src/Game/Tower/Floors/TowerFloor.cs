using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower.Floors;

/// <summary>A floor of the tower: a window for each card, and a sign with what the floor pays.</summary>
internal sealed class TowerFloor : Node
{
    public const float PITCH = 155;

    /// <summary>Seconds in which a floor's light goes on or off.</summary>
    public const float LIGHT_SECONDS = 0.3f;

    private const float MIDDLE = 40, BETWEEN_CARDS = 0.075f, FLASH_AFTER = 0.2f, FLASH_SECONDS = 0.33f;

    /// <summary>The distance between the windows of a floor. If there are more than three, they are smaller and closer together.</summary>
    private const float WINDOWS_APART = 158, MANY_APART = 121, MANY_SCALE = 0.86f;

    /// <summary>The number of windows for which a floor has room at that scale. More windows are even smaller.</summary>
    private const int MANY = 4;

    private static readonly Colour m_Right = "#8CE08A", m_Wrong = "#F0605A";

    private readonly Image m_Lit = new("tower/floor_lit") { Alpha = 0 };
    private readonly Image m_Sign = new("tower/sign") { Position = new Vector2(-292, 10) };
    private readonly Label m_Factor;
    private readonly Node[] m_Windows;
    private readonly Image[] m_Frames;
    private readonly Label[] m_Marks;
    private readonly TowerCard?[] m_Cards;

    public TowerFloor(TowerDifficultyConfiguration difficulty, int row)
    {
        var count = difficulty.TilesPerRow;
        var share = Math.Min(1, (float)MANY / count);
        var (apart, scale) = count > 3 ? (MANY_APART * share, MANY_SCALE * share) : (WINDOWS_APART, 1);
        (m_Windows, m_Frames, m_Marks, m_Cards) = (new Node[count], new Image[count], new Label[count], new TowerCard?[count]);
        Add(new Image("tower/floor"));
        Add(m_Lit);
        for (var i = 0; i < count; i++)
        {
            m_Frames[i] = new Image("tower/window") { Y = -4 };
            m_Marks[i] = new Label("?", TextLook.Title, 62) { Y = -2 };
            m_Windows[i] = new Node
            {
                Position = new Vector2(MIDDLE + (i - (count - 1) / 2f) * apart, 12),
                Scale = new Vector2(scale),
                Content = { m_Frames[i], m_Marks[i] },
            };
            Add(m_Windows[i]);
        }
        m_Factor = new Label(difficulty.Multipliers[row].ToString("0.##", CultureInfo.InvariantCulture) + "×", TextLook.Plain, 32)
        { Position = new Vector2(-300, 14), MaxWidth = 84 };
        Add(m_Sign);
        Add(m_Factor);
    }

    /// <summary>Shows a floor that the player hasn't reached. The farther away it is, the fainter its question marks.</summary>
    public void Wait(int distance, float seconds = 0)
    {
        var alpha = Math.Max(0.08f, 0.62f - 0.18f * distance);
        foreach (var mark in m_Marks)
        {
            mark.Active = true;
            if (seconds == 0) mark.Alpha = alpha;
            else mark.TweenAlpha(alpha, seconds).Replacing();
        }
    }

    /// <summary>Lets the cards fall into the windows, one after the other.</summary>
    /// <param name="isAtOnce">Whether the cards already lie in the windows.</param>
    public void Deal(Action<int> pick, bool isAtOnce = false)
    {
        SetNow(true);
        for (var i = 0; i < m_Cards.Length; i++)
        {
            var tile = i;
            Put(i, new TowerCard(() => pick(tile)) { Name = $"TowerCard{i}" }).Deal(isAtOnce ? null : i * BETWEEN_CARDS);
        }
    }

    public void Turn(int tile, bool isSafe) => m_Cards[tile]?.Turn(isSafe);

    /// <summary>Shows a card that the player has turned before the tower was opened.</summary>
    public void Lay(int tile, bool isSafe) => Put(tile, new TowerCard(static () => { })).Lay(isSafe);

    /// <summary>Lights the floor when the player has passed it, and removes the other cards.</summary>
    public void Light(int picked, bool isAtOnce = false)
    {
        SetNow(false);
        if (m_Cards[picked] is null) Lay(picked, isSafe: true);
        for (var i = 0; i < m_Cards.Length; i++)
        {
            m_Marks[i].Active = false;
            if (i == picked) continue;
            m_Cards[i]?.Gather();
            m_Cards[i] = null;
        }
        SetLit(true, isAtOnce ? 0 : LIGHT_SECONDS);
    }

    /// <summary>Colours the sign's number for a moment: green for a safe card, red for another one.</summary>
    public void Flash(bool isSafe)
    {
        m_Factor.Colour = isSafe ? m_Right : m_Wrong;
        Tween.Between(m_Factor.Colour, Colour.White, FLASH_SECONDS, colour => m_Factor.Colour = colour).Delay(FLASH_AFTER).Of(m_Factor);
    }

    /// <summary>Lights only the sign, since it says what the player has won.</summary>
    public void LightSign()
    {
        m_Sign.Show("tower/sign_lit");
        m_Factor.Look = TextLook.Button;
    }

    /// <summary>Removes the cards.</summary>
    public void Clean()
    {
        SetNow(false);
        for (var i = 0; i < m_Cards.Length; i++)
        {
            m_Cards[i]?.Gather();
            m_Cards[i] = null;
        }
    }

    public void GoDark()
    {
        SetNow(false);
        SetLit(false, LIGHT_SECONDS);
    }

    /// <summary>Shows which cards are safe. The card that the player has turned stays as it is.</summary>
    public void Reveal(TowerRow row, int? turned)
    {
        for (var i = 0; i < m_Cards.Length; i++)
        {
            m_Marks[i].Active = false;
            if (i == turned) continue;
            m_Cards[i]?.Destroy();
            m_Cards[i] = null;
            if (i >= row.Tiles.Count) continue;
            var card = Put(i, new TowerCard(static () => { }) { Alpha = 0 });
            card.Lay(row.Tiles[i]);
            card.TweenAlpha(row.Tiles[i] ? 0.75f : 0.5f, LIGHT_SECONDS);
        }
    }

    private TowerCard Put(int tile, TowerCard card)
    {
        m_Cards[tile]?.Destroy();
        m_Marks[tile].Active = false;
        m_Cards[tile] = card;
        m_Windows[tile].Add(card);
        return card;
    }

    private void SetLit(bool isLit, float seconds)
    {
        if (seconds == 0) m_Lit.Alpha = isLit ? 1 : 0;
        else m_Lit.TweenAlpha(isLit ? 1 : 0, seconds).Replacing();
    }

    private void SetNow(bool isNow)
    {
        m_Sign.Show(isNow ? "tower/sign_lit" : "tower/sign");
        m_Factor.Look = isNow ? TextLook.Button : TextLook.Plain;
        foreach (var frame in m_Frames) frame.Show(isNow ? "tower/window_lit" : "tower/window");
        if (isNow) SetLit(true, LIGHT_SECONDS);
    }
}
