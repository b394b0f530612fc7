using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A player's level on a small leaf, which can light up.</summary>
public sealed class LevelMark : Node
{
    /// <summary>The share of the leaf's width that the number can fill.</summary>
    private const float ROOM = 0.7f;

    private readonly Label m_Number;
    private readonly Image m_Gleam;

    public LevelMark(float size, int level = 0)
    {
        Size = new Vector2(size);
        Add(new Image("ui/level_mark", size));
        Add(m_Gleam = new Image("ui/level_mark", size) { Light = true, Alpha = 0 });
        Add(m_Number = new Label("", TextLook.Light, Math.Max(20, 0.43f * size)) { Y = -1 });
        Level = level;
    }

    public int Level
    {
        get;
        set
        {
            field = value;
            // Some servers don't send the levels of others.
            m_Number.Text = value < 0 ? "" : value.ToString(CultureInfo.InvariantCulture);
            m_Number.Scale = new Vector2(NumberScale);
        }
    }

    /// <summary>Numbers with three digits or more are drawn smaller.</summary>
    private float NumberScale => Math.Min(1, ROOM * Size.X / m_Number.PreferredSize.X);

    /// <summary>Lights the leaf up for a moment.</summary>
    public void Gleam(float strength)
    {
        m_Gleam.Alpha = strength;
        m_Gleam.TweenAlpha(0, 0.33f, Ease.OutSine).Replacing();
    }

    /// <summary>Shows a new level, whose number is larger for a moment.</summary>
    public void Rise(int level)
    {
        Level = level;
        Gleam(1);
        m_Number.Scale *= 1.35f;
        m_Number.TweenScale(NumberScale, 0.5f, Ease.InQuart).Replacing();
    }
}
