using System.Numerics;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>One of the blue tools in a corner: friends, talk.</summary>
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

    /// <summary>Green: so many people have something to say.</summary>
    public int People { set => m_People.Count = value; }

    /// <summary>The round button in it answers pointer and keys.</summary>
    public override bool CanFocus => false;

    protected override void OnClick() => m_Open();
}
