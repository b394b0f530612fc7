using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Core.Loading.View;

/// <summary>A speech balloon in which Mr Halvestra gives a useful or amusing tip.</summary>
public sealed class LoadingTip : Node
{
    private const int TIPS = 8;

    private readonly Label m_Text = new("", TextLook.DarkBold, 32)
    { Name = "Tip", Pivot = Anchors.Left, Position = new Vector2(-370, -14), Size = new Vector2(800, 60) };

    public LoadingTip()
    {
        Size = new Vector2(900, 130);
        Add(new Frame("ui/balloon") { Stretch = 0 });
        Add(new Image("characters/host_head", 250) { Position = new Vector2(-510, 8) });
        Add(new Label(Text.Key("TIP_TITLE"), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = new Vector2(-370, 34) });
        Add(m_Text);
    }

    public void ShowOne(Random random) => m_Text.Text = Text.Key("START_SCREEN_TIP_" + (random.Next(TIPS) + 1));
}
