using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>A round blue button in a corner, such as those for friends and chat.</summary>
public sealed class RoundHUDButton : BaseHUDButton
{
    private readonly Action m_Open;
    private readonly string m_Icon;
    private readonly RoundButton m_Button;
    private readonly HudBadge m_People = HudBadge.Talk(new Vector2(32, 26));

    public RoundHUDButton(string icon, Action open)
    {
        (m_Open, m_Icon) = (open, icon);
        MeetsPointer = false;
        Face.Add(m_Button = new RoundButton("ui/btn_round_blue", icon, OnClick));
        Face.Add(m_People);
    }

    /// <summary>The number in the green badge: unread messages and unanswered requests of other players.</summary>
    public int People { set => m_People.Count = value; }

    /// <summary>What the button shows instead of its icon. Null for the icon.</summary>
    public Node? Picture
    {
        private get;
        set
        {
            Picture?.Destroy();
            field = value;
            m_Button.Icon = value is null ? m_Icon : null;
            if (value is not null) m_Button.Content.Add(value);
        }
    }

    /// <summary>False, because the round button inside receives the pointer and the keyboard.</summary>
    public override bool CanFocus => false;

    protected override void OnClick() => m_Open();
}
