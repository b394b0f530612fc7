using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.ChipStatus;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Friends;

/// <summary>The chips in a friend's purse, beside the picture that stands for their rank by chips.</summary>
internal sealed class FriendChips : Node
{
    private readonly Image m_Rank = new("icons/chips", 30);
    private readonly Label m_Chips;

    public FriendChips(TextLook look)
    {
        m_Chips = new Label("", look, 20) { Name = "Chips" };
        Add(new Row { Spacing = 6, Pivot = Anchors.Left, Content = { m_Rank, m_Chips } });
    }

    public void Show(long chips)
    {
        m_Chips.Text = Amounts.Written(chips);
        m_Rank.Show(ChipStatusTier.Of(chips)?.Badge ?? "icons/chips");
    }
}
