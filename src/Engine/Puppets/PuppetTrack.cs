/*
 * Turns a sequence of plays into differences from rest, which Step adds to the puppet's shared
 * pose. Step first lets Advance move the time and switch animations, then samples the current one
 * and adds what is left of the transition; ShowPictures must come after it, as it reads the same
 * time. Events and completions are only queued through puppet.Report, and the puppet raises them
 * when the whole figure is posed.
 */
namespace Quillfern.Engine.Puppets;

/// <summary>Plays one animation after the other, with smooth transitions.</summary>
internal sealed class PuppetTrack(Puppet puppet, int size)
{
    private const float SHORT_MOMENT = 1 / 240f;
    private const float ALPHA_HURRY = 60;
    private const float FORGOTTEN = 0.001f;

    private readonly Queue<PuppetPlay> m_Waiting = new();
    /// <summary>
    /// At the start of a play, m_Gap and m_Rush take the differences in place and speed between
    /// what was shown and the new animation. m_Soon is only scratch space.
    /// </summary>
    private readonly float[] m_Gap = new float[size], m_Rush = new float[size], m_Soon = new float[size];
    private float[] m_Shown = new float[size], m_Before = new float[size];
    private PuppetPlay? m_Play;
    private PuppetAnimation? m_Animation;
    private float m_Time, m_Reported, m_Since, m_LastStep;
    private bool m_Holds;

    public void Play(PuppetPlay play)
    {
        foreach (var waiting in m_Waiting) waiting.IsOver = true;
        m_Waiting.Clear();
        Start(play);
    }

    /// <summary>Plays an animation when the one before has ended. A loop finishes its round first.</summary>
    public void Queue(PuppetPlay play)
    {
        // A play that has ended and holds its last frame is still in m_Play, so the new one waits
        // here until the next Advance starts it.
        if (m_Play is null) Start(play);
        else m_Waiting.Enqueue(play);
    }

    private void Start(PuppetPlay play)
    {
        if (m_Play is not null) m_Play.IsOver = true;
        (m_Play, m_Animation, m_Time, m_Since, m_Holds) = (play, play.Animation, 0, 0, false);
        // Just below 0, so that an event at time 0 counts as new.
        m_Reported = float.BitDecrement(0);
        if (m_Animation is null) return;

        // The figure mustn't jump to the new pose, nor stop its movement. So the differences in place and speed are kept here, and fade.
        m_Animation.Sample(0, m_Gap);
        // Multiplied by the speed, so that the difference between both samples is a change per
        // real second, like the speed shown.
        m_Animation.Sample(SHORT_MOMENT * play.Speed, m_Soon);
        for (var i = 0; i < size; i++)
        {
            var speed = m_LastStep > 0 ? (m_Shown[i] - m_Before[i]) / Math.Max(m_LastStep, SHORT_MOMENT) : 0;
            m_Rush[i] = m_LastStep > 0 ? speed - (m_Soon[i] - m_Gap[i]) / SHORT_MOMENT : 0;
            // Must come after m_Rush, which still needs the new animation's first sample in m_Gap.
            m_Gap[i] = m_Shown[i] - m_Gap[i];
        }
    }

    /// <summary>Advances the animation, and adds its differences from rest to the pose.</summary>
    public void Step(float seconds, float[] pose)
    {
        Advance(seconds);
        if (m_Animation is null) return;
        // A step of 0 samples again without a swap, so m_Before and m_LastStep still describe the
        // last real movement.
        if (seconds > 0)
        {
            (m_Before, m_Shown) = (m_Shown, m_Before);
            m_LastStep = seconds;
        }
        m_Animation.Sample(m_Time, m_Shown);
        // The gap fades like a critically damped spring. Without a rush, 7 * exp(-6), or about 2%,
        // of it is left after Blend seconds. If Blend is 0, the fade never exceeds FORGOTTEN and
        // the new pose applies at once.
        var w = 6 / m_Animation.Blend;
        var (fade, quick) = (MathF.Exp(-w * m_Since), MathF.Exp(-ALPHA_HURRY * m_Since));
        for (var i = 0; i < size; i++)
        {
            // Alpha ignores Blend and speed: about 5% of its gap is left after 0.05 seconds.
            if (Pose.IsAlpha(puppet.Model, i)) m_Shown[i] += m_Gap[i] * quick;
            else if (fade > FORGOTTEN) m_Shown[i] += (m_Gap[i] + (m_Rush[i] + w * m_Gap[i]) * m_Since) * fade;
            pose[i] += m_Shown[i];
        }
    }

    private void Advance(float seconds)
    {
        // Goes round again for each end that the step passes, so a long step can finish several
        // plays or rounds.
        while (m_Play is { } play && m_Animation is { } animation)
        {
            // Real seconds to the end: with length 1, time 0.8 and speed 2, 0.1 are left.
            var left = m_Holds ? 0 : (animation.Length - m_Time) / play.Speed;
            if (seconds < left)
            {
                m_Time += seconds * play.Speed;
                m_Since += seconds;
                Report(animation);
                return;
            }
            if (!m_Holds) Finish(play, animation);
            m_Since += left;
            seconds -= left;
            // A waiting play comes before another round and before the animation's own Next.
            // Without any of them, the last frame is held.
            if (m_Waiting.TryDequeue(out var next)) Start(next);
            else if (m_Holds) break;
            else if (play.Loops) (m_Time, m_Reported) = (animation.LoopsFrom, float.BitDecrement(animation.LoopsFrom));
            else if (animation.Next is { } following) Start(puppet.Make(following));
            else (m_Holds, play.IsOver) = (true, true);
        }
        // Reached while holding or without an animation; a transition goes on fading during a
        // hold.
        m_Since += seconds;
    }

    private void Finish(PuppetPlay play, PuppetAnimation animation)
    {
        m_Time = animation.Length;
        Report(animation);
        puppet.Report(play);
    }

    private void Report(PuppetAnimation animation)
    {
        // Excludes the time last reported and includes the current one, so going from 0.1 to 0.3
        // reports events at 0.2 and 0.3, but not again at 0.1.
        foreach (var (time, name) in animation.Events)
            if (time > m_Reported && time <= m_Time) puppet.Report(name);
        m_Reported = m_Time;
    }

    /// <summary>
    /// Puts this track's pictures into their slots. Lower tracks are asked first, so that higher ones can replace their pictures.
    /// </summary>
    public void ShowPictures(PuppetSlotState[] slots)
    {
        if (m_Animation is null) return;
        foreach (var keys in m_Animation.Pictures)
        {
            var (picture, givesWay) = keys.At(m_Animation.TimeOf(keys.Later, m_Time));
            if (picture is not null) slots[keys.Slot].Show(picture, givesWay);
        }
    }
}
