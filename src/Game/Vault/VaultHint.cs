using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Vault;

/// <summary>
/// Instructions beside the door while the player turns its handle. They show how many circles are open. If the player doesn't turn the
/// handle, a button offers to do it for them.
/// </summary>
internal sealed class VaultHint : Node
{
    private const float VAULT_AUTO_OPEN_SEC = 5;
    private const float LEAVE_SECONDS = 0.15f, COMES_SECONDS = 0.33f;

    private readonly Label m_Words = new(Text.Key("VAULT_SPIN_WHEEL_INFO_1"), TextLook.Plain, 30) { Y = 82, MaxWidth = 680 };
    private readonly Image[] m_Lamps = new Image[VaultLock.CIRCLES];
    private readonly Frame m_Panel = new("ui/frame_panel");
    private readonly Button m_Help;

    public VaultHint(Action turn)
    {
        Add(m_Panel);
        StretchPanel(300, 85);
        Add(new Label(Text.Key("VAULT_TURN"), TextLook.Title, 60) { Y = 150, MaxWidth = 680 });
        Add(m_Words);
        for (var i = 0; i < m_Lamps.Length; i++)
        {
            var x = 110 * (i - 1);
            Add(new Image("wheel/bulb", 84) { Position = new Vector2(x, -4) });
            Add(m_Lamps[i] = new Image("wheel/bulb_lit", 84) { Position = new Vector2(x, -4), Active = false });
        }
        Add(m_Help = new Button("ui/btn_naked", Text.Key("VAULT_AUTO_OPEN"), () =>
        {
            Leave();
            turn();
        }, 34)
        { Name = "TurnForMeButton", Size = new Vector2(400, 100), Y = -138, Active = false });
    }

    public void Show(int open)
    {
        for (var i = 0; i < m_Lamps.Length; i++) m_Lamps[i].Active = i < open;
        if (open >= VaultLock.CIRCLES) return;
        m_Words.Text = Text.Key(open == 1 ? "VAULT_SPIN_WHEEL_INFO_2" : "VAULT_SPIN_WHEEL_INFO_3");
        m_Words.Scale = new Vector2(0.5f);
        m_Words.TweenScale(1, COMES_SECONDS, Ease.OutExpo).Replacing();
    }

    /// <summary>Withdraws the offer of help, since the player turns the handle themselves.</summary>
    public void WithdrawHelp()
    {
        StopRoutines();
        m_Help.Active = false;
        StretchPanel(300, 85);
    }

    /// <summary>Fades out, since the player has nothing left to do.</summary>
    public void Leave()
    {
        Interactable = false;
        this.TweenAlpha(0, LEAVE_SECONDS, Ease.Linear).Replacing();
    }

    protected override void OnStart() => Run(OfferHelp());

    private IEnumerator OfferHelp()
    {
        yield return new Seconds(VAULT_AUTO_OPEN_SEC);
        StretchPanel(470, 0);
        (m_Help.Active, m_Help.Scale) = (true, default);
        m_Help.TweenScale(1, COMES_SECONDS, Ease.OutExpo);
    }

    private void StretchPanel(float height, float y) => (m_Panel.Size, m_Panel.Y) = (new Vector2(760, height), y);
}
