using System.Numerics;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>A round blue button in a corner, such as those for friends and chat.</summary>
public sealed class RoundHUDButton : BaseHUDButton
{
    private readonly Action m_Open;
    private readonly HudBadge m_People = HudBadge.Talk(new Vector2(32, 26));

    public RoundHUDButton(string icon, Action open)
    {
        m_Open = open;
        MeetsPointer = false;
        Face.Add(new RoundButton("ui/btn_round_blue", icon, OnClick));
        Face.Add(m_People);
    }

    /// <summary>The number in the green badge: unread messages and unanswered requests of other players.</summary>
    public int People { set => m_People.Count = value; }

    /// <summary>False, because the round button inside receives the pointer and the keyboard.</summary>
    public override bool CanFocus => false;

    protected override void OnClick() => m_Open();
}
