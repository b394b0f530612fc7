using Quillfern.Desktop.Sound;
using Quillfern.Engine.Sound;

namespace Quillfern.Desktop.Tests.Sound;

public sealed class LoudspeakerTests
{
    private const int RATE = 44_100;

    [Theory]
    [InlineData(1, new short[] { 5, 5, -3, -3, 8, 8, 1, 1 })]
    [InlineData(2, new short[] { 5, -3, 8, 1 })]
    public void A_sound_is_fetched_from_the_disk_once_and_comes_from_both_sides(int channels, short[] played)
    {
        var fetched = 0;
        Assert.Equal(played, Loudspeaker.InTwoChannels(new SoundBuffer(Fetch, 4, channels, RATE)));
        Assert.Equal(1, fetched);

        short[] Fetch()
        {
            fetched++;
            return [5, -3, 8, 1];
        }
    }

    [Fact]
    public async Task Loaded_music_plays_at_once_and_can_be_paused_resumed_and_stopped()
    {
        var (loudspeaker, fetched) = (new Loudspeaker(), 0);
        var music = new SoundBuffer(Fetch, 2 * RATE, 2, RATE);
        // The sound device is still being opened on another thread.
        await loudspeaker.Fetch(music).WaitAsync(TimeSpan.FromSeconds(60));
        var voice = loudspeaker.Play(music, volume: 0.5f, loop: true);
        Assert.Equal((1, true, 0.5f), (fetched, voice.IsPlaying, voice.Volume));
        // This happens when another device takes the place of a lost one.
        Assert.True(OpenAl.IsConnected && OpenAl.TryReopen());
        Assert.True(voice.IsPlaying);
        voice.Pause();
        Assert.False(voice.IsPlaying);
        Assert.True(voice.Resume());
        Assert.True(voice.IsPlaying);
        voice.Stop();
        Assert.Equal((false, false), (voice.IsPlaying, voice.Resume()));

        short[] Fetch()
        {
            fetched++;
            return new short[2 * RATE];
        }
    }
}
