using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>
/// A portrait to choose from. A ring marks the selected portrait, a tick the one in use, and a lock those that the player first has to win.
/// </summary>
internal sealed class AvatarItem : Pressable
{
    private readonly Action m_Press;
    private readonly PlayerPicture m_Face = new() { Size = new Vector2(132) };
    private readonly Node m_Glow = new Image("fx/glow", 230) { Tint = "#FF9846" };
    private readonly Node m_Ring = new Image("ui/avatar_frame", 172);
    private readonly Node m_Tick = new Image("ui/tick_on", 48) { Position = new Vector2(50, -48) };
    private readonly Node m_Lock = new Image("icons/lock", 50) { Position = new Vector2(48, -46) };

    public AvatarItem(ItemData avatar, Action press)
    {
        m_Press = press;
        Name = avatar.LanguageKeyName;
        Size = new Vector2(146);
        m_Face.Show(UserManager.Instance.Information.UserID, avatar.ImageUrl);
        Add(m_Glow, m_Face, m_Ring, m_Tick, m_Lock);
        // Photos from social networks have negative numbers.
        if (avatar.ItemId < 0)
            Add(new Image("ui/btn_round_blue", 50) { Position = new Vector2(-50, -48), Content = { new Image("icons/friends", 28) { Y = 2 } } });
    }

    public void Show(bool isSelected, bool isWorn, bool isOwned)
    {
        m_Glow.Active = m_Ring.Active = IsSilent = isSelected;
        m_Tick.Active = isWorn;
        m_Lock.Active = !isOwned;
        (m_Face.Grey, m_Face.Alpha) = isOwned ? (0, 1) : (1, 0.42f);
    }

    protected override void OnPress() => m_Press();
    protected override void OnMoved() => m_Face.Scale = new Vector2(1 - 0.04f * Down);
}
