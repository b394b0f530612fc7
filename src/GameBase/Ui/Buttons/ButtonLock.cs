using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>Disables a button for some seconds after it has appeared, and shows the countdown on it.</summary>
public sealed class ButtonLock(float seconds) : Component, IUpdate
{
    private Text m_Text;
    private float m_Left;

    protected override void OnEnable()
    {
        m_Left = seconds;
        m_Text = Button.Text;
        Button.Interactable = false;
        Show();
    }

    protected override void OnDisable() => Open();

    public void Update()
    {
        if (m_Left <= 0) return;
        m_Left -= Stage.Current.Time.Delta;
        if (m_Left > 0) Show();
        else Open();
    }

    private Button Button => (Button)Node;

    private void Show() => Button.Text = ((int)MathF.Ceiling(m_Left)).ToString(CultureInfo.InvariantCulture);

    private void Open()
    {
        m_Left = 0;
        Button.Text = m_Text;
        Button.Interactable = true;
    }
}
