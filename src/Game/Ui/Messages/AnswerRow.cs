using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>The two buttons under a question, equally wide, the calm answer on the left.</summary>
public sealed class AnswerRow : Node
{
    private static readonly Vector2 m_Button = new(372, 116);
    private const float GAP = 20;

    public AnswerRow(Text no, Action noClicked, Text yes, Action yesClicked, string yesPicture = "ui/btn_orange", string noPicture = "ui/btn_naked")
    {
        Size = m_Button with { X = 2 * m_Button.X + GAP };
        No = new Button(noPicture, no.IsEmpty ? Text.Key("NO") : no, noClicked, 42)
        { Name = "NoButton", Size = m_Button, X = -(m_Button.X + GAP) / 2 };
        Yes = new Button(yesPicture, yes.IsEmpty ? Text.Key("YES") : yes, yesClicked, 42)
        { Name = "YesButton", Size = m_Button, X = (m_Button.X + GAP) / 2 };
        Add(No);
        Add(Yes);
    }

    public Button No { get; }
    public Button Yes { get; }

    /// <summary>For questions that are not to be answered in haste: seconds until Yes can be pressed.</summary>
    public float LockYes
    {
        init
        {
            if (value > 0) Yes.AddComponent(new ButtonLock(value));
        }
    }
}
