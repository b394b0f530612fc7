using System.Numerics;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>Pembrik's letter box. While Pembrik sits on it, its plate is hidden.</summary>
public sealed class LetterBoxButton : VillageButton
{
    private const float WIDTH = 172, UNDER_PEMBRIK = 348, BADGE_UNDER_PEMBRIK = 0.75f;

    /// <summary>The position of the badge, away from the flag.</summary>
    private static readonly Vector2 m_Badge = new(-54, 122);

    private readonly Image m_Box;

    public LetterBoxButton(Action open) : this(new Image("village/letterbox", WIDTH) { Pivot = new Vector2(0.5f, 18 / 344f) }, open) { }
    private LetterBoxButton(Image box, Action open) : base(box, open, m_Badge) => m_Box = box;

    /// <summary>Whether the flag is up and letters stick out of the slot.</summary>
    public bool HasNews { set => m_Box.Show(value ? "village/letterbox_full" : "village/letterbox"); }

    internal bool IsUnderPembrik
    {
        set
        {
            ShowsPlate = !value;
            Scale = new Vector2(value ? UNDER_PEMBRIK / WIDTH : 1);
            BadgeScale = value ? BADGE_UNDER_PEMBRIK : 1;
        }
    }
}
