using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>The two buttons below a question, equally wide. The button that changes nothing is on the left.</summary>
public sealed class AnswerRow : Node
{
    private static readonly Vector2 m_Button = new(372, 116);
    private const float GAP = 20, TYPE = 42;

    public AnswerRow(Text no, Action noClicked, Text yes, Action yesClicked, string yesPicture = "ui/btn_orange", string noPicture = "ui/btn_naked")
        : this(no, noClicked, new Button(yesPicture, OrYes(yes), yesClicked, TYPE), noPicture) { }

    /// <summary>Creates a row whose right button starts a task and stays locked until the task has ended.</summary>
    public AnswerRow(Text no, Action noClicked, Text yes, Func<Task> yesClicked, string yesPicture = "ui/btn_orange", string noPicture = "ui/btn_naked")
        : this(no, noClicked, new Button(yesPicture, OrYes(yes), yesClicked, TYPE), noPicture) { }

    private AnswerRow(Text no, Action noClicked, Button yes, string noPicture)
    {
        Size = m_Button with { X = 2 * m_Button.X + GAP };
        No = new Button(noPicture, no.IsEmpty ? Text.Key("NO") : no, noClicked, TYPE)
        { Name = "NoButton", Size = m_Button, X = -(m_Button.X + GAP) / 2 };
        Yes = yes;
        (Yes.Name, Yes.Size, Yes.X) = ("YesButton", m_Button, (m_Button.X + GAP) / 2);
        Add(No);
        Add(Yes);
    }

    public Button No { get; }
    public Button Yes { get; }

    /// <summary>Seconds before Yes can be pressed, for questions that the player should think about. 0 for no delay.</summary>
    public float LockYes
    {
        init
        {
            if (value > 0) Yes.AddComponent(new ButtonLock(value));
        }
    }

    private static Text OrYes(Text given) => given.IsEmpty ? Text.Key("YES") : given;
}
