using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons.School;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.Table;

/// <summary>A sign with the name of the lesson, to the right of the menu, where cash tables have the purse.</summary>
internal sealed class LessonSign : Frame
{
    private readonly Label m_Name;

    public LessonSign(Tournament chapter) : base("ui/label")
    {
        (Layer, Anchor, Pivot) = (UiLayers.Lessons, Anchors.TopLeft, Anchors.Left);
        Add(m_Name = new Label(Slate.NumberedNameOf(chapter), TextLook.Light, 28) { MaxWidth = 460 });
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        Size = new Vector2(Math.Min(460, m_Name.PreferredSize.X) + 56, 60);
        (Position, Scale) = (new Vector2(228, -60) * WindowShape.Grown, new Vector2(WindowShape.Grown));
    }
}
