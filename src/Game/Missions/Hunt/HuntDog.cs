using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Puppets;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.Game.Missions;

/// <summary>The small dog of the hunt. When nothing happens for a while it sits down, and then it lies down.</summary>
internal sealed class HuntDog : Node, IUpdate
{
    private const float SITS_AFTER = 21, LIES_AFTER = 41;

    private readonly PuppetView m_View = new("dog") { Scale = new Vector2(0.62f) };
    private float m_Idle = float.PositiveInfinity;
    private PuppetPlay? m_Jump;

    public HuntDog()
    {
        Add(m_View);
        m_View.Puppet.Play("blink");
    }

    public bool IsRunning { get; private set; }

    /// <summary>Lets the dog stand. If it is jumping, it lands first.</summary>
    public void Stand()
    {
        (m_Idle, IsRunning) = (0, false);
        if (m_Jump is not { IsOver: false }) GoOn();
    }

    public void Sleep() => Rest("down_idle", float.PositiveInfinity);
    public void ReachMansion()
    {
        Rest("final_intro", float.PositiveInfinity);
        SoundManager.Instance.PlaySound(SoundNames.PEMBRIK_FINAL);
        SoundManager.Instance.PlaySound(SoundNames.WIN_RING);
    }

    /// <summary>Lets the dog rest at the mansion, which it has reached before.</summary>
    public void RestAtMansion() => Rest("final_idle", float.PositiveInfinity);

    public void Run()
    {
        (m_Idle, IsRunning) = (float.PositiveInfinity, true);
        GoOn();
    }

    /// <summary>Lets the dog jump. Afterwards it runs on, or stands if it has arrived meanwhile.</summary>
    /// <param name="isForJoy">Whether stars are heard, too.</param>
    public void Jump(bool isForJoy = true)
    {
        SoundManager.Instance.PlaySound(SoundNames.PEMBRIK_JUMP);
        if (isForJoy) SoundManager.Instance.PlaySound(SoundNames.STARS_MOVE_UP);
        m_Jump = m_View.Puppet.Play("jump");
        m_Jump.Completed += GoOn;
    }

    public void Update()
    {
        var before = m_Idle;
        m_Idle += Stage.Current.Time.Delta;
        if (before < SITS_AFTER && m_Idle >= SITS_AFTER) m_View.Puppet.Play("sit_intro");
        if (before < LIES_AFTER && m_Idle >= LIES_AFTER) m_View.Puppet.Play("down_intro");
    }

    private void GoOn() => m_View.Puppet.Play(IsRunning ? "run" : "stand_idle");

    private void Rest(string animation, float idle)
    {
        (m_Idle, IsRunning) = (idle, false);
        m_View.Puppet.Play(animation);
    }
}
